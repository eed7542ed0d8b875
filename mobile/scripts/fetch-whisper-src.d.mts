export function fetchWhisperSource(options?: { root?: string; sha256?: string; get?: typeof fetch }): Promise<string>;
