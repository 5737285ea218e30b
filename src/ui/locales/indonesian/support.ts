export const support = {
  title: 'Bantuan & dukungan',
  subtitle: 'Ada pertanyaan tentang kasir, printer, atau paket Anda? Kami siap membantu.',
  userGuide: 'Panduan pengguna',
  userGuideText: 'Bantuan langkah demi langkah untuk setiap layar.',
  whatsappButton: 'Dukungan WhatsApp',
  whatsappHint: 'Membuka WhatsApp dengan detail toko Anda sudah terisi. Tekan Kirim di WhatsApp.',

  // Call back
  callBackTitle: 'Minta ditelepon',
  callBackText: 'Tinggalkan nomor Anda dan kami akan menelepon.',
  callBackButton: 'Minta ditelepon',
  callBackAskOwner: 'Hanya pemilik yang bisa minta ditelepon.',
  requestSent: 'Permintaan terkirim. Kami akan menelepon Anda {bestTime}.',
  alreadyOpen: 'Permintaan Anda sudah kami terima. Kami akan segera menelepon Anda.',
  called: 'Ditelepon pada {date}.',
  closed: 'Permintaan terakhir Anda ditutup pada {date}.',
  notSetUp: 'Layanan telepon balik belum tersedia. Gunakan dukungan WhatsApp.',
  sendFailed: 'Tidak terkirim. Periksa internet Anda lalu coba lagi.',
  loadFailed: 'Permintaan telepon Anda tidak dapat dimuat.',
  retry: 'Coba lagi',

  // Inside "We'll call you …"
  time: {
    morning: 'pada pagi hari',
    afternoon: 'pada siang hari',
    evening: 'pada sore hari',
    anytime: 'kapan saja',
  },

  // Form
  form: {
    name: 'Nama Anda',
    phone: 'Nomor telepon',
    bestTime: 'Waktu terbaik untuk menelepon',
    topic: 'Topik',
    note: 'Catatan (opsional)',
    send: 'Kirim permintaan',
    sending: 'Mengirim…',
    cancel: 'Batal',
    nameError: 'Masukkan nama Anda (2 sampai 60 karakter).',
    phoneError: 'Masukkan nomor telepon 6 sampai 15 angka.',
    noteError: 'Catatan maksimal 300 karakter.',
  },
  timeChoice: {
    morning: 'Pagi (09.00 – 12.00)',
    afternoon: 'Siang (12.00 – 16.00)',
    evening: 'Sore (16.00 – 20.00)',
    anytime: 'Kapan saja',
  },
  topic: {
    billing: 'Kasir',
    printer: 'Printer',
    items: 'Item',
    reports: 'Laporan',
    onlineOrders: 'Pesanan online',
    plan: 'Paket dan pembayaran',
    other: 'Hal lain',
  },
};
