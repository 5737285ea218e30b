/**
 * Supplies the Indonesian wording for records not yet uploaded when a user switches business or
 * signs out. The ways out are to upload, export a copy, fix problems or discard. Discarding has
 * its own confirmation because the text calls it irreversible. exportFailed promises that nothing
 * was deleted, so data may be removed only after the copy is saved. {problems} must be filled with
 * the same screen label throughout, and a count of 1 uses switchBlockedOne.
 */
export const handover = {
  title: 'Data belum diunggah',
  switchMessage: '{business}: komputer ini menyimpan data yang belum diunggah.',
  signOutMessage: '{business}: data ini belum diunggah.',
  switchBlocked:
    '{count} data bisnis ini belum diunggah. Ganti bisnis setelah data terunggah. Yang perlu Anda periksa diperbaiki di "{problems}".',
  switchBlockedOne:
    '1 data bisnis ini belum diunggah. Ganti bisnis setelah data terunggah. Jika perlu Anda periksa, perbaiki di "{problems}".',
  signInAs: '{business}: untuk mengunggah data ini, masuk dengan akun yang membuatnya.',
  left: 'Sebagian data tidak terunggah. Periksa internet lalu coba lagi, atau perbaiki di "{problems}".',
  bills: 'Tagihan: {count}',
  cash: 'Catatan tunai: {count}',
  others: 'Data lain: {count}',
  thisBusiness: 'Bisnis ini',
  anotherBusiness: 'Bisnis lain',
  uploadNow: 'Unggah sekarang',
  tryAgain: 'Coba lagi',
  export: 'Ekspor',
  fixInSync: 'Perbaiki di "{problems}"',
  discardContinue: 'Hapus dan lanjutkan',
  discardSignOut: 'Hapus dan keluar',
  confirmMessage:
    '{business}: data ini akan dihapus dari komputer ini dan tidak akan pernah diunggah. Ini tidak dapat dibatalkan.',
  discard: 'Hapus',
  exported: 'Salinan disimpan di {file}',
  exportFailed: 'Salinan tidak dapat disimpan. Tidak ada yang dihapus.',
  working: 'Silakan tunggu…',
};
