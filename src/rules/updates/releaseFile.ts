// What tells of the newest version, beside its installer: the updater trusts it by its signature, a page only shows a link for it.

export const RELEASE_FORMAT = 'zelmar-desktop-release/1';
export const MAX_MANIFEST_LENGTH = 16 * 1024; // bytes, or characters where it is read as text
/** A plain file of the same folder. */
export const INSTALLER_NAME = /^[A-Za-z0-9][A-Za-z0-9._-]{0,150}\.exe$/;
