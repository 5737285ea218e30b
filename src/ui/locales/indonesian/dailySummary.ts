/**
 * Indonesian wording for yesterday's business summary; offline says the last summary is still
 * shown, whereas error offers none.
 */
export const dailySummary = {
  title: 'Sekilas kemarin',
  featureName: 'Ringkasan bisnis harian',
  firstDay: 'Ringkasan pertama Anda datang besok pagi.',
  updated: 'Diperbarui {date}',
  offline: 'Tidak ada internet. Menampilkan ringkasan terakhir.',
  error: 'Ringkasan tidak dapat dimuat. Coba lagi.',
  retry: 'Coba lagi',
};
