/** Sparks round a pixel pet for a finished task. */
import type { CSSProperties } from 'react';

const vars = (values: Record<`--${string}`, string>) => values as CSSProperties;

export function RewardBurst({ accent, intensity }: { accent: string; intensity: number }) {
  const sparks = Math.round(4 + intensity * 2.2);
  return (
    <span className="reward-burst" style={vars({ '--spark': accent, '--reach': `${30 + intensity * 7}px` })}>
      <i className="burst-ring" />
      {Array.from({ length: sparks }, (_, i) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the sparks never change their order
        <i key={i} className={i % 3 ? 'spark' : 'spark white'} style={vars({ '--angle': `${(i / sparks) * 360}deg` })} />
      ))}
    </span>
  );
}
