// The server's numbers for actions and channels in the log. Bills use other numbers for their channels.

import type { TextKey } from '../../locales/english/dictionary.ts';

/** The choices of the filter; an empty value stands for all. */
export const AUDIT_ACTION_FILTERS = Object.freeze([
  { value: '', key: 'settings.allActions' },
  { value: '16', key: 'settings.actionCreated' },
  { value: '17', key: 'settings.actionUpdated' },
  { value: '18', key: 'settings.actionDeleted' },
  { value: '19', key: 'settings.actionLogin' },
  { value: '20', key: 'settings.actionLogout' },
] as const);

type Look = 'info' | 'warning' | 'danger' | 'success';
const LOOKS: Readonly<Record<number, Look>> = { 17: 'warning', 18: 'danger', 19: 'success', 20: 'success', 21: 'danger' };
export const auditActionBadgeClass = (actionCode: number): Look => LOOKS[actionCode] ?? 'info';

const CHANNELS: Readonly<Record<number, TextKey>> = {
  1: 'settings.channelDesktop',
  2: 'settings.channelAndroid',
  3: 'settings.channelIos',
  101: 'settings.channelWeb',
};
export const auditChannelName = (code: number): TextKey => CHANNELS[code] ?? 'settings.channelNum';
