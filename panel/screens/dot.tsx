import type { CSSProperties } from 'react';

/** The colour of a project or a calendar, before its name. */
export const Dot = ({ tint }: { tint?: string }) => <i className="dot" style={{ '--tint': tint } as CSSProperties} />;
