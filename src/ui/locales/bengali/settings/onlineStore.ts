export const onlineStoreSettings = {
  osWhatsappHelp: 'আপনার দোকানের WhatsApp নম্বর (ঐচ্ছিক)।',
  osWhatsappPlaceholder: '+{code} মোবাইল নম্বর',
  storeSaveCheckDetails: 'অনলাইন দোকান সেভ করা যায়নি। দোকানের কিছু তথ্য নেই। দেখে নিয়ে আবার চেষ্টা করুন।',
  storeLinkTaken: 'দোকানের এই লিংক আগেই নেওয়া হয়েছে। অন্য একটি বাছুন।',
  storeSaveFailed: 'অনলাইন দোকানের সেটিংস সেভ করা যায়নি। আবার চেষ্টা করুন।',
  failedUpdateSettings: 'সেটিংস আপডেট করা যায়নি',
};
