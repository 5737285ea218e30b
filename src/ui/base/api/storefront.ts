// The shop's online store and its TV menu, as they are set up on the server.

import type { ApiClient } from './apiClient.ts';

export type StorefrontCalls = ReturnType<typeof createStorefrontCalls>;

export const createStorefrontCalls = ({ apiGet, apiPost }: ApiClient) =>
  Object.freeze({
    getStorefrontSettings: () => apiGet('/v3/Storefront/Settings'),
    saveStorefrontSettings: (settings: object) => apiPost('/v3/Storefront/Settings', settings),
    getStorefrontPreview: () => apiGet('/v3/Storefront/Preview'),
    getTvDisplay: () => apiGet('/v3/Storefront/TvDisplay'),
    saveTvDisplay: (display: object) => apiPost('/v3/Storefront/TvDisplay', display),
    resetTvDisplay: () => apiPost('/v3/Storefront/TvDisplay?reset=true'),
    getQrDesign: () => apiGet('/v3/Storefront/QrDesign'),
    saveQrDesign: (design: object) => apiPost('/v3/Storefront/QrDesign', design),
    resetQrDesign: () => apiPost('/v3/Storefront/QrDesign?reset=true'),
  });
