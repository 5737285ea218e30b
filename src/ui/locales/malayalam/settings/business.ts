export const businessSettings = {
  // Business profile and businesses
  editBusinessProfile: 'ബിസിനസ് പ്രൊഫൈൽ തിരുത്തുക',
  businessName: 'ബിസിനസിന്റെ പേര്',
  phone: 'ഫോൺ',
  address: 'വിലാസം',
  website: 'വെബ്‌സൈറ്റ്',
  taxGstNumber: 'നികുതി / GST നമ്പർ',
  businessNameRequired: 'ബിസിനസിന്റെ പേര് നിർബന്ധമാണ്',
  saveChanges: 'മാറ്റങ്ങൾ സേവ് ചെയ്യുക',
  businessUpdated: 'ബിസിനസ് പ്രൊഫൈൽ പുതുക്കി',
  failedLoadBusiness: 'ബിസിനസ് പ്രൊഫൈൽ ലോഡ് ചെയ്യാനായില്ല',
  failedUpdateBusiness: 'ബിസിനസ് പ്രൊഫൈൽ പുതുക്കാനായില്ല',

  // No screen asks for these yet
  businessProfile: 'ബിസിനസ് പ്രൊഫൈൽ',
  loadingProfile: 'പ്രൊഫൈൽ ലോഡ് ചെയ്യുന്നു...',
  profileUpdated: 'പ്രൊഫൈൽ പുതുക്കി',
  failedUpdateProfile: 'പ്രൊഫൈൽ പുതുക്കാനായില്ല',
  city: 'നഗരം',
};
