/**
 * Supplies the Indonesian wording for a payment reminder: the message to the customer and the
 * sheet used to send it. Lines with {value} each hold one fact, so the message can include just
 * the facts that apply; billIntro speaks of one unpaid bill and ledgerIntro of an outstanding
 * balance. Offer howToPay only where UPI is accepted, otherwise howToPayWithoutUpi. The plus sign
 * in sheetTo is fixed, so a {phone} of 62812 shows as "+62812", and a value with its own plus
 * would show two. Reword openChat together with chatHint and chatHintNoPdf, which quote it, and
 * keep the step numbers that twoStepHint mentions.
 */
export const dueReminder = {
  // Message
  title: 'Pengingat pembayaran',
  greeting: 'Halo {name},',
  greetingNoName: 'Halo,',
  billIntro: 'Kami ingin mengingatkan bahwa tagihan Anda belum lunas.',
  ledgerIntro: 'Kami ingin mengingatkan tentang saldo Anda yang belum dibayar.',
  billNo: 'No. Tagihan: {value}',
  invoiceNo: 'No. Faktur: {value}',
  date: 'Tanggal: {value}',
  total: 'Total: {value}',
  paid: 'Sudah dibayar: {value}',
  due: 'Belum dibayar: {value}',
  balance: 'Saldo yang belum dibayar: {value}',
  asOf: 'Per tanggal: {value}',
  payBy: 'Mohon dibayar paling lambat: {value}',
  howToPay: 'Cara membayar: di toko dengan tunai, UPI, atau kartu. Balas pesan ini jika ada pertanyaan.',
  howToPayWithoutUpi: 'Cara membayar: di toko dengan tunai atau kartu. Balas pesan ini jika ada pertanyaan.',
  pdfBill: 'Tagihan Anda terlampir dalam PDF.',
  pdfStatement: 'Rincian saldo Anda terlampir dalam PDF.',
  thanks: 'Terima kasih!',

  // Sheet
  sendReminder: 'Kirim pengingat',
  sheetTitle: 'Pengingat pembayaran',
  sheetTo: 'Kepada {name} · +{phone}',
  preparingPdf: 'Menyiapkan PDF…',
  pdfReady: 'PDF siap: {name}',
  pdfFailed: 'PDF tidak dapat dibuat. Pengingat tetap bisa dikirim tanpa PDF.',
  openChat: 'Buka chat WhatsApp',
  chatHint:
    '"Buka chat WhatsApp" mengunduh PDF dan membuka chat pelanggan ini beserta pesannya. Di WhatsApp, ketuk 📎 (Lampirkan) → Dokumen, lalu pilih PDF yang diunduh.',
  chatHintNoPdf: '"Buka chat WhatsApp" membuka chat pelanggan ini beserta pesannya.',
  invalidMobile: 'Nomor HP ini tidak bisa dipakai di WhatsApp. Periksa kode negara dan nomornya di detail pelanggan.',
  stepMessage: '1. Kirim pesan',
  stepPdf: '2. Kirim PDF',
  twoStepHint:
    'WhatsApp menghilangkan pesan jika dibagikan bersama file. Ketuk 1 untuk membuka chat pelanggan ini dengan pesannya dan kirim, lalu kembali dan ketuk 2 untuk mengirim PDF.',

  // No screen asks for these yet
  shareWithPdf: 'Bagikan dengan PDF',
  shareHint: 'Pilih WhatsApp, lalu pelanggan ini, untuk mengirim PDF.',
};
