export const loyaltySettings = {
  loyaltySettings: 'ലോയൽറ്റി ക്രമീകരണങ്ങൾ',
  loyaltyPercentage: 'ലോയൽറ്റി ശതമാനം',
  loyaltyPercentageHelp: 'വാങ്ങുന്ന തുകയുടെ എത്ര ശതമാനം ഉപഭോക്താവിന്റെ പോയിന്റിൽ ചേർക്കണം',
  loyaltyUpdated: 'ലോയൽറ്റി ക്രമീകരണങ്ങൾ പുതുക്കി',
  failedLoadLoyalty: 'ലോയൽറ്റി ക്രമീകരണങ്ങൾ ലോഡ് ചെയ്യാനായില്ല',
  failedUpdateLoyalty: 'ലോയൽറ്റി ക്രമീകരണങ്ങൾ പുതുക്കാനായില്ല',
};
