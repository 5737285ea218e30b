// What's new in each update.

export const releaseNotes = {
  title: "What's new",
  menuHint: 'New features and fixes in each update',
  subtitle: 'New features and fixes, newest first.',
  new: 'New',
  improved: 'Improved',
  fixed: 'Fixed',
  web: 'Web',
  android: 'Android',
  desktop: 'Windows',
  coming: 'Coming in the next app update',
  empty: 'No release notes yet.',
  loadFailed: 'Could not load the release notes. Please check your internet and try again.',
  retry: 'Try again',
  newBadge: 'New',
  englishOnly: 'The notes are in English for now.',
  all: 'All',
  latestVersions: 'Latest versions',
  latest: 'Latest',
  onPlay: 'On Google Play',
  updatedOn: 'Updated {date}',

  // No screen asks for these yet; the translations carry them too
  version: 'Version {version}',
};
