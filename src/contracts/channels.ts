// The named channels between the sandboxed pages and the main process: the only way out of a page.

export const DSK_REQUEST = 'dsk:request';
export const DSK_SYNC = 'dsk:sync';
export const DSK_SYNC_NOW = 'dsk:syncNow';
export const DSK_INFO = 'dsk:info';
export const DSK_KV_LOAD = 'dsk:kv:load';
export const DSK_KV_WRITE = 'dsk:kv:write';

export const IpcChannel = Object.freeze({ DSK_REQUEST, DSK_SYNC, DSK_SYNC_NOW, DSK_INFO, DSK_KV_LOAD, DSK_KV_WRITE });
export type IpcChannel = (typeof IpcChannel)[keyof typeof IpcChannel];

export const DesktopChannel = Object.freeze({
  PRINT_PRINTERS: 'print:printers',
  PRINT_JOB: 'print:job',
  UPDATE_CHECK: 'update:check',
  UPDATE_GET: 'update:get',
  UPDATE_WHATS_NEW: 'update:whatsNew',
  UPDATE_SEEN: 'update:seen',
  UPDATE_DOWNLOAD: 'update:download',
  UPDATE_STATUS: 'update:status',
  UPDATE_ABOUT: 'update:about',
  UPDATE_CHECK_NOW: 'update:checkNow',
});
export type DesktopChannel = (typeof DesktopChannel)[keyof typeof DesktopChannel];

export const PrintIpcChannel = Object.freeze({ DSK_PRINT: 'dsk:print', DSK_PRINT_STATUS: 'dsk:print:status' });
export type PrintIpcChannel = (typeof PrintIpcChannel)[keyof typeof PrintIpcChannel];

export const HandoverChannel = Object.freeze({
  STATE: 'dsk:handover:state',
  UPLOAD: 'dsk:handover:upload',
  CANCEL: 'dsk:handover:cancel',
  EXPORT: 'dsk:handover:export',
  DISCARD: 'dsk:handover:discard',
});
export type HandoverChannel = (typeof HandoverChannel)[keyof typeof HandoverChannel];

/** The origin of the application's own pages; a sender from anywhere else is refused. */
export const APP_ORIGIN = 'app://zelmar';
/** Path of links to the user guide. No page is ever loaded from it: the guide opens in the browser. */
export const HELP_LINK_PATH = '/help/';
export const HELP_PAGE_URL = APP_ORIGIN + HELP_LINK_PATH;
