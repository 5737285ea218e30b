// The format of the file beside the installer that announces the newest version. The updater trusts it by its signature; a
// page uses it only to show a link.

export const RELEASE_FORMAT = 'zelmar-desktop-release/1';
export const MAX_MANIFEST_LENGTH = 16 * 1024; // bytes, or characters where it is read as text
/** The name of a file in the same folder. */
export const INSTALLER_NAME = /^[A-Za-z0-9][A-Za-z0-9._-]{0,150}\.exe$/;
