/**
 * Replaces whatever the layer held with 70 stars at random places, about four in five of them 2px
 * wide and the rest 3px.
 */
export function buildSky(layer: HTMLElement): void {
  layer.replaceChildren(
    ...Array.from({ length: 70 }, () => {
      const star = document.createElement('i');
      const size = Math.random() < 0.8 ? 2 : 3;
      star.style.cssText = `width: ${size}px; height: ${size}px; left: ${Math.random() * 100}%; top: ${Math.random() * 100}%;
        opacity: ${0.2 + Math.random() * 0.5}; animation-delay: ${Math.random() * 4}s`;
      return star;
    }),
  );
}
