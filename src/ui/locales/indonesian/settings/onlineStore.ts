/**
 * Indonesian wording for online store settings, separating missing details, a taken link and other
 * save failures. A {code} of 62 gives "+62 nomor HP".
 */
export const onlineStoreSettings = {
  osWhatsappHelp: 'Nomor WhatsApp toko Anda (opsional).',
  osWhatsappPlaceholder: '+{code} nomor HP',
  storeSaveCheckDetails: 'Toko online tidak dapat disimpan. Beberapa detail toko belum diisi. Periksa lalu coba lagi.',
  storeLinkTaken: 'Tautan toko ini sudah dipakai. Pilih yang lain.',
  storeSaveFailed: 'Pengaturan toko online tidak dapat disimpan. Coba lagi.',
  failedUpdateSettings: 'Gagal memperbarui pengaturan',
};
