// The colour behind a customer's initials: the same for a name on every screen and computer, so that a customer is recognised by it.

const AVATAR_COLOURS = [
  '#e91e63',
  '#2196f3',
  '#ff9800',
  '#9c27b0',
  '#00bcd4',
  '#4caf50',
  '#f44336',
  '#3f51b5',
  '#009688',
  '#ff5722',
] as const;

export function avatarColourOf(name: string): string {
  let hash = 0;
  for (let at = 0; at < name.length; at++) hash = name.charCodeAt(at) + ((hash << 5) - hash);
  return AVATAR_COLOURS[Math.abs(hash) % AVATAR_COLOURS.length] ?? AVATAR_COLOURS[0];
}
