const RADIANS = Math.PI / 180;

export type Rows = [Row, Row, Row];
type Row = [number, number, number];

/**
 * Turns a point of a pet's own body into its place on screen (x right, y down, z toward the viewer); degrees.
 * A positive yaw turns the face toward the viewer's right, a positive pitch lifts it, a positive lean tips the head to the right.
 */
export function rotation(yaw: number, pitch: number, lean: number): Rows {
  const [sy, cy] = sineAndCosine(yaw);
  const [sp, cp] = sineAndCosine(pitch);
  const [sl, cl] = sineAndCosine(lean);
  // lean · yaw · pitch: the head nods on its neck first, then the neck turns
  const [x, y]: [Row, Row] = [
    [cy, sy * sp, sy * cp],
    [0, cp, -sp],
  ];
  return [
    [cl * x[0] - sl * y[0], cl * x[1] - sl * y[1], cl * x[2] - sl * y[2]],
    [sl * x[0] + cl * y[0], sl * x[1] + cl * y[1], sl * x[2] + cl * y[2]],
    [-sy, cy * sp, cy * cp],
  ];
}

const sineAndCosine = (degrees: number) => [Math.sin(degrees * RADIANS), Math.cos(degrees * RADIANS)] as const;
