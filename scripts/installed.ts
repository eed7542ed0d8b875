/** Where the installed program keeps a developer's own data, on the Windows computer that these tools are used on. */
import { join } from 'node:path';

export const installedData = (env: NodeJS.ProcessEnv) => join(env.APPDATA ?? '', 'Pevanto');
