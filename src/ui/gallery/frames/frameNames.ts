/** Of the page frames that the gallery shows, each by the name in its address. */
export const FRAME_NAMES = Object.freeze({
  page: 'Page',
  list: 'List',
  record: 'Record',
  form: 'Long form',
  settings: 'Settings',
  report: 'Report',
  panes: 'Two panes',
  ledger: 'Ledger',
  groups: 'Groups',
});
export type FrameName = keyof typeof FRAME_NAMES;
export const isFrameName = (name: string): name is FrameName => Object.hasOwn(FRAME_NAMES, name);
