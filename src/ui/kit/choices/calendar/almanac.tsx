import { createContext, use } from 'react';

/** What all calendars of the program have alike. */
export interface Almanac {
  /** As the page's `lang`. */
  readonly language: string;
  /** The business's day, not this computer's: "2026-12-30", as all days here. */
  readonly today: string;
  /** How the shop writes a day: "30-Dec-2026". */
  readonly write: (day: string) => string;
}

export const AlmanacContext = createContext<Almanac | null>(null);

export function useAlmanac(): Almanac {
  const almanac = use(AlmanacContext);
  if (!almanac) throw new Error('A calendar needs an AlmanacContext around it'); // any day made up here would be a wrong one
  return almanac;
}
