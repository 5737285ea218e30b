/** "GM" for "Green Mill Grocery"; a shop without a name has the program's. */
export const storeInitials = (name: string): string =>
  (name.trim() || 'Zelmar POS')
    .split(/\s+/)
    .slice(0, 2)
    .map((word) => [...word][0])
    .join('')
    .toUpperCase();
