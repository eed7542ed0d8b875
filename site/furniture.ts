/** What every page has behind and below its text. */
export function placeStars(): void {
  const sky = document.getElementById('stars')!;
  for (let i = 0; i < 40; i++) {
    const star = document.createElement('i');
    // Called once for each side, so left and top differ. Percentages keep the stars spread at any
    // width of the sky.
    const anywhere = () => `${(Math.random() * 100).toFixed(1)}%`;
    Object.assign(star.style, { left: anywhere(), top: anywhere(), animationDelay: `${(Math.random() * 3.6).toFixed(2)}s` });
    sky.append(star);
  }
}

export function writeYear(): void {
  document.getElementById('yr')!.textContent = String(new Date().getFullYear());
}
