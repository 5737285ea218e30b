/** The titles of the page frames in the gallery, by their names in the address. */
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
