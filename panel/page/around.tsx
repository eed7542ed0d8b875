/** A sentence round somebody's own words at `{a}`: whatever direction they are written in, the rest of it stays as it is. */
export function Around({ text, a }: { text: string; a: string }) {
  const [before, after] = text.split('{a}');
  return (
    <>
      {before}
      <bdi>{a}</bdi>
      {after}
    </>
  );
}
