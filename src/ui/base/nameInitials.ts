/** The letters on a tile without a picture: "GM" for "Green Mill Grocery". */
export const nameInitials = (name: string): string =>
  name
    .trim()
    .split(/\s+/)
    .slice(0, 2)
    .map((word) => [...word][0] ?? '?')
    .join('')
    .toUpperCase();
