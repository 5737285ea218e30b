/** What a user can do about the businesses of his account. */
export const BusinessSwitchMode = Object.freeze({ SWITCH: 'switch', ADD_ONLY: 'addOnly', NONE: 'none' });
export type BusinessSwitchMode = (typeof BusinessSwitchMode)[keyof typeof BusinessSwitchMode];

/** From this number of businesses on, the list has a search field. */
export const SWITCHER_SEARCH_MIN = 7;

export function businessSwitchMode(businesses: readonly unknown[], canCreate: boolean): BusinessSwitchMode {
  if (businesses.length >= 2) return BusinessSwitchMode.SWITCH;
  return canCreate ? BusinessSwitchMode.ADD_ONLY : BusinessSwitchMode.NONE;
}
