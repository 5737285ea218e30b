export const settingsHome = {
  backToSettings: 'సెట్టింగ్‌లు',
  chooseLanguage: 'భాషను ఎంచుకోండి',
  close: 'మూసివేయండి',
  personalInfo: 'వ్యక్తిగత సమాచారం',
  changePassword: 'పాస్‌వర్డ్ మార్చండి',
  myBusinesses: 'నా వ్యాపారాలు',
};
