/** The ringed pet put together from its photo layers, from the back to the front. */
import { z3dSrc } from './images.ts';

export const Photo = ({ place, name }: { place: string; name: string }) => (
  <img className={`z3d-layer z3d-${place}`} {...z3dSrc(name)} alt="" draggable={false} />
);

interface Props {
  pose: string;
  face: string; // a face, or the pose when turned
  focus: boolean;
  lit: number;
  fresh: number;
  staying: boolean; // the live look isn't about to take over: it has no cloud, which would only flash up
}
export function ZalmirPhotos({ pose, face, focus, lit, fresh, staying }: Props) {
  const ring = focus ? 'focus' : pose;
  return (
    <>
      {staying && <Photo place="cloud" name="cloud" />}
      <Photo place="halo" name={`glow-${ring}`} />
      <Photo place="back" name={`back-${ring}`} />
      <Photo place="front" name={`front-${face}`} />
      <Photo place="glow" name={`glow-${ring}`} />
      {focus ? (
        <Photo place="fx" name="fx-focus" />
      ) : (
        Array.from({ length: lit }, (_, k) => k).map((k) => (
          <Photo key={k} place={`light${k === fresh ? ' fresh' : ''}`} name={`light-${pose}-${k}`} />
        ))
      )}
    </>
  );
}
