import type { ReactNode } from 'react';

/** What comes into it is read aloud: the frame is there before, or a screen reader would miss it. */
export const Spoken = ({ children }: { children: ReactNode }) => (
  <div role="status" className="spoken">
    {children}
  </div>
);
