// Keys of the page's storage that several rooms use.

export const StorageKey = Object.freeze({
  AUTH_TOKEN: 'authToken',
  BUSINESS_ID: 'businessId',
  POS_DEVICE_ID: 'posDeviceId',
  CHANNEL_DEVICE_ID: 'channelDeviceId',
  PERMISSIONS: 'permissions',
  ROLE_ID: 'roleId',
  BUSINESSES: 'businesses',
  LAYOUT_TYPE: 'posLayoutType',
  /** One list per business: see `scopedKey`. */
  HELD_ORDERS: 'heldOrders',
  BUSINESS_SETTINGS: 'businessSettings',
});
export type StorageKey = (typeof StorageKey)[keyof typeof StorageKey];

/** Why the last sign-in ended; the sign-in page reads and removes both. */
export const SESSION_ENDED_REASON_KEY = 'sessionEndedReason';
export const SESSION_ENDED_MESSAGE_KEY = 'sessionEndedMessage';
