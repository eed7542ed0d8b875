/** Once all is there that the page shows first: what can wait until then holds up nothing. */
export async function pageStands(): Promise<void> {
  if (document.readyState !== 'complete') await new Promise((loaded) => addEventListener('load', loaded, { once: true }));
}
