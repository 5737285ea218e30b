import { createContext, use } from 'react';

/** What all calendars of the program share. */
export interface Almanac {
  /** As the page's `lang`. */
  readonly language: string;
  /** Today in the business's time zone, as "2026-12-30", like all days here. */
  readonly today: string;
  /** How the shop writes a day: "30-Dec-2026". */
  readonly write: (day: string) => string;
}

export const AlmanacContext = createContext<Almanac | null>(null);

export function useAlmanac(): Almanac {
  const almanac = use(AlmanacContext);
  if (!almanac) throw new Error('A calendar needs an AlmanacContext around it'); // any default for today would be a wrong day
  return almanac;
}
