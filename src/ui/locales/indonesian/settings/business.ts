/**
 * Supplies the Indonesian wording for editing a business profile, with separate failure messages
 * for loading and updating so the user knows which step went wrong. The name is the one field here
 * with a "required" message.
 */
export const businessSettings = {
  // Business profile and businesses
  editBusinessProfile: 'Edit Profil Bisnis',
  businessName: 'Nama Bisnis',
  phone: 'Telepon',
  address: 'Alamat',
  website: 'Situs Web',
  taxGstNumber: 'Nomor pajak',
  businessNameRequired: 'Nama bisnis wajib diisi',
  saveChanges: 'Simpan Perubahan',
  businessUpdated: 'Profil bisnis berhasil diperbarui',
  failedLoadBusiness: 'Gagal memuat profil bisnis',
  failedUpdateBusiness: 'Gagal memperbarui profil bisnis',

  // No screen asks for these yet
  businessProfile: 'Profil bisnis',
  loadingProfile: 'Memuat profil...',
  profileUpdated: 'Profil berhasil diperbarui',
  failedUpdateProfile: 'Gagal memperbarui profil',
  city: 'Kota',
};
