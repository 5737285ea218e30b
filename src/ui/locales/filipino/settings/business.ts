export const businessSettings = {
  // Business profile and businesses
  editBusinessProfile: 'I-edit ang Profile ng Negosyo',
  businessName: 'Pangalan ng Negosyo',
  phone: 'Phone',
  address: 'Address',
  website: 'Website',
  taxGstNumber: 'Tax / GST Number',
  businessNameRequired: 'Kailangan ang pangalan ng negosyo',
  saveChanges: 'I-save ang Mga Pagbabago',
  businessUpdated: 'Na-update na ang profile ng negosyo',
  failedLoadBusiness: 'Nabigong i-load ang profile ng negosyo',
  failedUpdateBusiness: 'Nabigong i-update ang profile ng negosyo',

  // No screen asks for these yet
  businessProfile: 'Business profile',
  loadingProfile: 'Nilo-load ang profile...',
  profileUpdated: 'Na-update na ang profile',
  failedUpdateProfile: 'Nabigong i-update ang profile',
  city: 'Lungsod',
};
