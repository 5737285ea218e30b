import { nameInitials } from '../../base/nameInitials.ts';

/** The initials of the program when the shop has no name. */
export const storeInitials = (name: string): string => nameInitials(name.trim() || 'Zelmar POS');
