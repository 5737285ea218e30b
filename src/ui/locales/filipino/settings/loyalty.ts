export const loyaltySettings = {
  loyaltySettings: 'Mga Setting ng Loyalty',
  loyaltyPercentage: 'Porsiyento ng Loyalty',
  loyaltyPercentageHelp: 'Porsiyento ng halaga ng binili na idadagdag sa points ng customer',
  loyaltyUpdated: 'Na-update na ang mga setting ng loyalty',
  failedLoadLoyalty: 'Nabigong i-load ang mga setting ng loyalty',
  failedUpdateLoyalty: 'Nabigong i-update ang mga setting ng loyalty',
};
