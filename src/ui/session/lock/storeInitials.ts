import { nameInitials } from '../../base/nameInitials.ts';

/** A shop without a name has the program's. */
export const storeInitials = (name: string): string => nameInitials(name.trim() || 'Zelmar POS');
