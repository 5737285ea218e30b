/**
 * Supplies the Indonesian wording for a stock shopping list, the reason behind each suggestion and
 * the settings that shape it. The why strings spell out the sums: in whyLow, {total} is lead plus
 * cover plus safety, so 3 + 14 + 2 must show as 19. In whyNoSales the target is twice the alert
 * level, so stock 4 with alert 5 means buying 6 to reach 10.
 */
export const reorder = {
  title: 'Daftar belanja stok pintar',
  subtitle: 'Yang perlu dibeli sebelum habis, dari penjualan {days} hari terakhir.',

  // List
  colItem: 'Item',
  colStock: 'Ada stok',
  colPerDay: 'Laku / hari',
  colLasts: 'Cukup untuk',
  colBuy: 'Beli',
  colCost: 'Perkiraan biaya',
  total: 'Total',
  lastsDays: '{n} hari',
  lastsOneDay: '1 hari',
  lastsNone: '—',
  notEnoughSalesTag: 'Penjualan belum cukup',

  // Why an item is on it
  why: 'Kenapa?',
  whyLow:
    'Laku sekitar {perDay} per hari. Sisa {stock} cukup untuk sekitar {days} hari. Beli {buy} untuk {total} hari ({lead} sampai tiba + {cover} + {safety} cadangan).',
  whyLowNoDays:
    'Laku sekitar {perDay} per hari. Beli {buy} untuk {total} hari ({lead} sampai tiba + {cover} + {safety} cadangan).',
  whyNoSales:
    'Tidak ada penjualan dalam {window} hari terakhir, tetapi stok {stock} sama dengan atau di bawah batas peringatan {alert}. Beli {buy} agar kembali ke 2 × batas peringatan.',
  whyNotEnough:
    'Hanya terjual {count} kali dalam {window} hari terakhir, jadi ini perkiraan kasar. Stok {stock} menipis. Beli {buy}.',

  // Around the list
  refresh: 'Segarkan',
  updated: 'Diperbarui {time}',
  print: 'Cetak',
  share: 'Bagikan di WhatsApp',
  shareTitle: 'Daftar belanja stok',
  nothing: 'Stok lengkap. Tidak ada yang perlu dibeli hari ini.',
  littleHistory: 'Penjualan belum cukup. Daftar ini makin baik setelah 2–4 minggu ada nota.',
  limits: 'Daftar ini tidak memperhitungkan hari stok habis, musim, isi kemasan, atau tanggal kedaluwarsa.',
  stockOff: 'Aktifkan pelacakan stok untuk mendapat daftar belanja stok.',
  openSettings: 'Buka pengaturan',
  offline: 'Tidak ada internet. Daftar belanja stok perlu internet; sambungkan lalu coba lagi.',
  error: 'Daftar belanja stok tidak dapat dimuat. Coba lagi.',
  retry: 'Coba lagi',

  // Reorder settings
  settings: 'Pengaturan',
  settingsTitle: 'Pengaturan belanja stok',
  windowDays: 'Penjualan yang dihitung',
  windowOption: '{n} hari terakhir',
  leadDays: 'Hari sampai barang tiba',
  coverDays: 'Hari persediaan',
  safetyDays: 'Hari cadangan (jaga-jaga)',
  save: 'Simpan',
  cancel: 'Batal',
  saved: 'Pengaturan belanja stok disimpan.',
  badWindow: 'Rentang penjualan harus 14, 28, atau 56 hari.',
  badLead: 'Hari sampai barang tiba harus 0 sampai 30.',
  badCover: 'Hari persediaan harus 1 sampai 60.',
  badSafety: 'Hari cadangan harus 0 sampai 14.',
};
