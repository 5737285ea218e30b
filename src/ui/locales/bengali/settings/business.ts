export const businessSettings = {
  // Business profile and businesses
  editBusinessProfile: 'ব্যবসার প্রোফাইল সম্পাদনা করুন',
  businessName: 'ব্যবসার নাম',
  phone: 'ফোন',
  address: 'ঠিকানা',
  website: 'ওয়েবসাইট',
  taxGstNumber: 'ট্যাক্স / GST নম্বর',
  businessNameRequired: 'ব্যবসার নাম লিখতে হবে',
  saveChanges: 'পরিবর্তন সেভ করুন',
  businessUpdated: 'ব্যবসার প্রোফাইল আপডেট হয়েছে',
  failedLoadBusiness: 'ব্যবসার প্রোফাইল লোড করা যায়নি',
  failedUpdateBusiness: 'ব্যবসার প্রোফাইল আপডেট করা যায়নি',

  // No screen asks for these yet
  businessProfile: 'ব্যবসার প্রোফাইল',
  loadingProfile: 'প্রোফাইল লোড হচ্ছে...',
  profileUpdated: 'প্রোফাইল আপডেট হয়েছে',
  failedUpdateProfile: 'প্রোফাইল আপডেট করা যায়নি',
  city: 'শহর',
};
