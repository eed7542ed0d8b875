/** What the command line asks of a scripted run. */
export function shotSwitches(args: string[]) {
  const top = args.includes('--test-drag-top');
  return {
    view: (args.find((a) => a.startsWith('--shot-view=')) ?? '').split('=')[1]?.trim() ?? '',
    resize: args.includes('--test-resize'),
    drag: top || args.includes('--test-drag'),
    dragTop: top,
  };
}
