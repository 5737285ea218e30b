export const loyaltySettings = {
  loyaltySettings: 'લૉયલ્ટી સેટિંગ્સ',
  loyaltyPercentage: 'લૉયલ્ટી ટકા',
  loyaltyPercentageHelp: 'ખરીદીની રકમના કેટલા ટકા ગ્રાહકના પૉઇન્ટ ખાતામાં જમા થાય',
  loyaltyUpdated: 'લૉયલ્ટી સેટિંગ્સ અપડેટ થયાં',
  failedLoadLoyalty: 'લૉયલ્ટી સેટિંગ્સ લોડ થઈ શક્યાં નહીં',
  failedUpdateLoyalty: 'લૉયલ્ટી સેટિંગ્સ અપડેટ થઈ શક્યાં નહીં',
};
