/**
 * Supplies the Indonesian wording shared by the general, receipt, printer and sales screen
 * settings, plus errors about item codes. The texts tell users where a choice applies (this
 * browser or the whole business) and whether it saves by itself or needs a button. Moving a
 * setting between these groups therefore means checking its help text too. viewOnly, notReady and
 * saveFailed stand for different causes: no permission, a shop server not yet updated, and a save
 * worth trying again.
 */
export const settingsScreens = {
  // Saving
  saved: 'Tersimpan',
  saveFailed: 'Tidak dapat disimpan. Silakan coba lagi.',
  viewOnly: 'Hanya lihat. Anda perlu izin mengedit pengaturan untuk mengubahnya.',
  notReady: 'Server toko ini belum diperbarui, jadi pengaturan seluruh bisnis tidak dapat disimpan. Silakan hubungi dukungan.',
  saveTexts: 'Simpan teks',
  textsUnsaved: 'Ada teks yang belum disimpan. Tekan "Simpan teks".',
  switchesSaveAtOnce: 'Tombol geser langsung tersimpan. Kolom teks perlu "Simpan teks".',

  // Whose setting it is
  thisDeviceTitle: 'Perangkat ini',
  thisDeviceHelp: 'Disimpan di browser ini saja. Setiap perangkat punya pilihannya sendiri.',
  wholeBusinessTitle: 'Seluruh bisnis',
  wholeBusinessHelp: 'Disimpan online: semua HP, tablet, dan POS web.',
  wholeBusinessLocked: 'Hanya pengguna yang boleh mengedit pengaturan yang bisa mengubah bagian "Seluruh bisnis".',

  // General settings
  cardMoneyDates: 'Uang & tanggal',
  cardReceiptPrefix: 'Awalan ID struk',
  cardRoundOff: 'Pembulatan tagihan',
  cardNotification: 'Notifikasi',
  cardFeatures: 'Fitur',
  cardStock: 'Stok',
  savePrefix: 'Simpan awalan',

  // Receipt settings
  cardTitle: 'Judul tagihan',
  cardLogo: 'Logo',
  logoHelp: 'Dicetak di bagian atas setiap tagihan. Mengunggah atau menghapusnya perlu internet.',
  logoUpload: 'Unggah logo',
  logoRemove: 'Hapus logo',
  logoNone: 'Belum ada logo',
  logoOffline: 'Anda sedang offline. Sambungkan ke internet untuk mengganti logo.',
  logoUploaded: 'Logo disimpan',
  logoRemoved: 'Logo dihapus',
  cardBusiness: 'Detail bisnis',
  cardOrder: 'Pesanan',
  cardCustomer: 'Detail pelanggan',
  cardItems: 'Di tagihan',
  itemCode: 'Kode item',
  itemCodeHelp: 'Cetak kode item (SKU) di bawah setiap item.',
  balanceAmount: 'Sisa utang',
  balanceAmountHelp: 'Cetak jumlah yang masih terutang oleh pelanggan di akhir tagihan.',
  cardCashier: 'Kasir',
  cardFooter: 'Kaki struk',
  termsTitle: 'Syarat dan ketentuan',

  // Printers
  printerHint: 'Lebar kertas, salinan, template, dan printer diatur di "Printer".',
  openPrinters: 'Buka Printer',
  previewTitle: 'Pratinjau',
  saveSpacing: 'Simpan jarak',
  printerEndLines: 'Baris tambahan di akhir',
  printerEndLinesHelp:
    'Baris kosong setelah setiap tagihan yang dicetak dari perangkat ini (tagihan, cetak ulang, tes cetak), agar kertas sobek di bawah teks. Ditambahkan ke baris tambahan yang diatur di "Struk".',
  contentHint: 'Isi cetakan tagihan (logo, bisnis, pelanggan, kaki struk, ketentuan) diatur di "Struk".',
  openReceipt: 'Buka Struk',

  // Sales screen and sale completed screen
  salesLayout: 'Tata letak kasir',
  salesLayoutHelp:
    '"Ubin" menampilkan item sebagai kotak; "Tampilkan sebagai daftar" menampilkan tabel kasir. Sama untuk seluruh toko.',
  sizeSmall: 'Kecil',
  sizeMedium: 'Sedang',
  sizeLarge: 'Besar',
  design1: 'Klasik',
  design2: 'Elegan',
  design3: 'Gelap',
  design4: 'Perayaan',
  design5: 'Panel terbagi',
  changeDueToast: 'Jendela kecil di sudut',
  toastCorner: 'Posisi toast',
  toastCornerHelp: 'Sudut layar ini tempat uang kembalian ditampilkan.',

  // Compulsory codes of an item
  barcodeRequired: 'Barcode wajib diisi.',
  skuRequired: 'Kode SKU wajib diisi.',
  importColSku: 'Kode SKU',
  importNeedBarcode: '{name}: Barcode wajib diisi.',
  importNeedSku: '{name}: Kode SKU wajib diisi.',
  importSkuTooLong: 'Kode SKU "{name}" lebih dari 12 karakter.',
};
