/**
 * Indonesian wording for loyalty settings; the help text defines the percentage as the share of
 * purchase value credited as points.
 */
export const loyaltySettings = {
  loyaltySettings: 'Pengaturan Loyalitas',
  loyaltyPercentage: 'Persentase Loyalitas',
  loyaltyPercentageHelp: 'Persentase dari nilai belanja yang masuk sebagai poin ke akun pelanggan',
  loyaltyUpdated: 'Pengaturan loyalitas berhasil diperbarui',
  failedLoadLoyalty: 'Gagal memuat pengaturan loyalitas',
  failedUpdateLoyalty: 'Gagal memperbarui pengaturan loyalitas',
};
