// Names under which several rooms find the same thing in the page's storage.

export const StorageKey = Object.freeze({
  AUTH_TOKEN: 'authToken',
  BUSINESS_ID: 'businessId',
  POS_DEVICE_ID: 'posDeviceId',
  CHANNEL_DEVICE_ID: 'channelDeviceId',
  PERMISSIONS: 'permissions',
  ROLE_ID: 'roleId',
  BUSINESSES: 'businesses',
  LAYOUT_TYPE: 'posLayoutType',
  /** One list a business: see `scopedKey`. */
  HELD_ORDERS: 'heldOrders',
  BUSINESS_SETTINGS: 'businessSettings',
});
export type StorageKey = (typeof StorageKey)[keyof typeof StorageKey];

/** Why the last sign-in ended; the sign-in page reads and removes both. */
export const SESSION_ENDED_REASON_KEY = 'sessionEndedReason';
export const SESSION_ENDED_MESSAGE_KEY = 'sessionEndedMessage';
