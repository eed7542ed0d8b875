/** In place of `node:path`, for paths with forward slashes below one root. */
export const sep = '/';

export function normalize(path: string): string {
  const parts: string[] = [];
  for (const part of path.split('/')) {
    // Popping an empty list does nothing, so ".." stops at the root: "/a/../../b" gives "/b".
    if (part === '..') parts.pop();
    else if (part && part !== '.') parts.push(part);
  }
  return (path.startsWith('/') ? '/' : '') + parts.join('/');
}

export const join = (...parts: (string | undefined)[]): string => normalize(parts.filter(Boolean).join('/'));
/**
 * With no working directory, everything starts at the root, and a later absolute part does not
 * restart the path: "/a" and "/b" give "/a/b".
 */
export const resolve = (...parts: string[]): string => normalize(`/${parts.join('/')}`);

export function dirname(path: string): string {
  const plain = path.replace(/\/+$/, '');
  const end = plain.lastIndexOf('/');
  if (end < 0) return path.startsWith('/') ? '/' : '.';
  return plain.slice(0, end) || '/';
}

export function basename(path: string, ending = ''): string {
  const name = path.replace(/\/+$/, '').split('/').at(-1)!;
  return ending && name.endsWith(ending) ? name.slice(0, name.length - ending.length) : name;
}

export function extname(path: string): string {
  const name = basename(path);
  const dot = name.lastIndexOf('.');
  // A dot in first place belongs to the name: ".env" gives "", "a.tar.gz" gives ".gz".
  return dot > 0 ? name.slice(dot) : '';
}
