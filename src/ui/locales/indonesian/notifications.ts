/**
 * Indonesian heading for the notifications list and the line shown when nothing is new.
 */
export const notifications = {
  title: 'Notifikasi',
  none: 'Tidak ada notifikasi baru',
};
