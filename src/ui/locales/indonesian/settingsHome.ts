/**
 * Indonesian labels for the settings start page, its language chooser and its account entries.
 */
export const settingsHome = {
  backToSettings: 'Pengaturan',
  chooseLanguage: 'Pilih bahasa',
  close: 'Tutup',
  personalInfo: 'Info pribadi',
  changePassword: 'Ubah kata sandi',
  myBusinesses: 'Bisnis saya',
};
