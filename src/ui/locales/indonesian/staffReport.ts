export const staffReport = {
  title: 'Laporan rinci karyawan',
  subtitle: 'Setiap karyawan, hari demi hari: nota, jenis pembayaran, refund, dan nota yang dibatalkan.',

  // Choosing
  from: 'Dari',
  to: 'Sampai',
  employee: 'Karyawan',
  allStaff: 'Semua karyawan',
  show: 'Tampilkan',
  rangeBackwards: 'Tanggal akhir lebih awal dari tanggal mulai.',
  rangeTooLong: 'Pilih maksimal 92 hari.',

  // Columns
  date: 'Tanggal',
  bills: 'Nota',
  items: 'Item',
  gross: 'Kotor',
  discount: 'Diskon',
  tax: 'Pajak',
  net: 'Bersih',
  avgBill: 'Rata-rata nota',
  refunds: 'Refund',
  refundAmount: 'Nominal refund',
  cancelled: 'Dibatalkan',
  total: 'Total',

  // Download, and what can go wrong
  download: 'Unduh',
  downloadExcel: 'Excel',
  downloadPdf: 'PDF',
  exportFailed: 'File tidak dapat diunduh. Coba lagi.',
  noBills: 'Tidak ada nota pada periode ini.',
  offline: 'Tidak ada internet. Laporan ini perlu internet; sambungkan lalu coba lagi.',
  error: 'Laporan tidak dapat dimuat. Coba lagi.',
  retry: 'Coba lagi',
};
