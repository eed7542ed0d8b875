/** `npm run web`: the web service on this machine. Its settings are environment variables. */
import type { AddressInfo } from 'node:net';
import { createHost } from './host.ts';

const host = createHost({ trustForwarded: process.env.PEVANTO_TRUST_FORWARDED === '1' });
host.listen(Number(process.env.PORT) || 8787, process.env.HOST || '127.0.0.1', () => {
  const { address, port } = host.address() as AddressInfo;
  console.log(`Pevanto's web service: http://${address}:${port}/api/plan, capture, split, signals`);
});
