// How customers earn points and how far a bill can be paid with them.

export const loyaltySettings = {
  loyaltySettings: 'Loyalty Settings',
  loyaltyPercentage: 'Loyalty Percentage',
  loyaltyPercentageHelp: 'Percentage of the purchase amount to be credited to the points account of the customer',
  loyaltyPercentInvalid: 'Enter the loyalty % as a number, for example 2 or 1.5',
  loyaltyPercentDecimals: 'Loyalty % can have at most 2 decimals (for example 1.5 or 2.25)',
  loyaltyPercentRange: 'Loyalty % must be between 0 and 100',
  loyaltyMinRedeem: 'Minimum points to redeem',
  loyaltyMinRedeemHelp:
    '"Use loyalty" shows only when the customer holds at least this many points. 0 = no minimum (1 point is enough).',
  loyaltyMinRedeemInvalid: 'Enter the minimum points as a number (up to 2 decimals), for example 100',
  loyaltyMaxRedeem: 'Maximum per bill (% of the bill)',
  loyaltyMaxRedeemHelp: 'The most a bill can be paid with points. 100 = no cap (the whole bill).',
  loyaltyMaxRedeemInvalid: 'Enter the maximum per bill as a number, for example 50',
  loyaltyMaxRedeemRange: 'Maximum per bill must be between 1 and 100 %',
  loyaltyRedeemNotReady: 'Redeem settings cannot be saved on this account yet. Please contact support.',
  loyaltyUpdated: 'Loyalty settings updated successfully',
  failedLoadLoyalty: 'Failed to load loyalty settings',
  failedUpdateLoyalty: 'Failed to update loyalty settings',
};
