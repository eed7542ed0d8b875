/** Where the site's pages and scripts find the other things of the product. */
import { ADDRESSES } from '../proxy/lib/addresses.ts';

/** What lies on the site's own host is asked there, wherever a copy of the site runs. */
const near = (address: string) => (address.startsWith(`${ADDRESSES.site}/`) ? address.slice(ADDRESSES.site.length) : address);

export const SITE = ADDRESSES.site;
export const HOST = new URL(SITE).hostname;
export const DOWNLOAD = near(`${ADDRESSES.service}/api/download`);
export const COUNTS = near(`${ADDRESSES.service}/api/site`);
export const FILES = near(`${ADDRESSES.files}/`);

/** What the pages say of whoever publishes them. */
export type Publisher = Pick<typeof ADDRESSES, 'maintainer' | 'feedback' | 'email' | 'analytics'>;
export const PUBLISHER: Publisher = ADDRESSES;
