/**
 * Hindi heading for the notifications list and the line shown when nothing is new.
 */
export const notifications = {
  title: 'सूचनाएँ',
  none: 'कोई नई सूचना नहीं',
};
