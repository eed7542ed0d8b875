/** `npm run web`: the web service and the site on this machine. Its settings are environment variables. */
import type { AddressInfo } from 'node:net';
import { createHost, ENDPOINTS } from './host.ts';

const host = createHost({ trustForwarded: process.env.PEVANTO_TRUST_FORWARDED === '1', siteFolder: 'dist/site' });
host.listen(Number(process.env.PORT) || 8787, process.env.HOST || '127.0.0.1', () => {
  const { address, port } = host.address() as AddressInfo;
  console.log(`Pevanto's site: http://${address}:${port}/ and its web service: /api/${Object.keys(ENDPOINTS).join(', ')}`);
});
