export const businessSettings = {
  // Business profile and businesses
  editBusinessProfile: 'બિઝનેસ પ્રોફાઇલમાં ફેરફાર કરો',
  businessName: 'બિઝનેસનું નામ',
  phone: 'ફોન',
  address: 'સરનામું',
  website: 'વેબસાઇટ',
  taxGstNumber: 'ટેક્સ / GST નંબર',
  businessNameRequired: 'બિઝનેસનું નામ જરૂરી છે',
  saveChanges: 'ફેરફાર સાચવો',
  businessUpdated: 'બિઝનેસ પ્રોફાઇલ અપડેટ થઈ',
  failedLoadBusiness: 'બિઝનેસ પ્રોફાઇલ લોડ થઈ શકી નહીં',
  failedUpdateBusiness: 'બિઝનેસ પ્રોફાઇલ અપડેટ થઈ શકી નહીં',

  // No screen asks for these yet
  businessProfile: 'બિઝનેસ પ્રોફાઇલ',
  loadingProfile: 'પ્રોફાઇલ લોડ થઈ રહી છે...',
  profileUpdated: 'પ્રોફાઇલ અપડેટ થઈ',
  failedUpdateProfile: 'પ્રોફાઇલ અપડેટ થઈ શકી નહીં',
  city: 'શહેર',
};
