// Addresses of other companies that pages link to. The main process checks links against them, so both sides read them here.

/** A chat with a number, or with the person whom the cashier picks: "https://wa.me/<digits>?text=…". */
const CHAT_HOST = 'wa.me';
export const CHAT_ADDRESS = `https://${CHAT_HOST}/`;
/** Support links may also use the service's long host name. */
export const CHAT_HOSTS: readonly string[] = Object.freeze([CHAT_HOST, 'api.whatsapp.com']);

const MAPS_HOST = 'www.google.com';
/** Every link to a delivery address begins with it. */
export const MAPS_ADDRESS = `https://${MAPS_HOST}/maps/`;
export const MAPS_ADDRESS_LENGTH = 500; // characters

/** A file beside the built pages that lists the addresses of the program's editions for other devices. */
export const OTHER_APPS_FILE = 'otherApps.json';

/** Web fonts that a receipt template or a store theme may ask for; the program answers with files of its own. */
export const FONT_SHEET_HOST = 'fonts.googleapis.com';
export const FONT_FILE_HOST = 'fonts.gstatic.com';
