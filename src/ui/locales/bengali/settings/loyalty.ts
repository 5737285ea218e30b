export const loyaltySettings = {
  loyaltySettings: 'লয়্যালটি সেটিংস',
  loyaltyPercentage: 'লয়্যালটির শতাংশ',
  loyaltyPercentageHelp: 'কেনাকাটার টাকার যত শতাংশ গ্রাহকের পয়েন্টে জমা হবে',
  loyaltyUpdated: 'লয়্যালটি সেটিংস আপডেট হয়েছে',
  failedLoadLoyalty: 'লয়্যালটি সেটিংস লোড করা যায়নি',
  failedUpdateLoyalty: 'লয়্যালটি সেটিংস আপডেট করা যায়নি',
};
