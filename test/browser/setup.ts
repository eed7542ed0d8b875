/** What a test opened is closed with it, so that no pet draws beside the next ones. */
import { afterEach } from 'vitest';
import { closePages } from './chromium.ts';

afterEach(closePages);
