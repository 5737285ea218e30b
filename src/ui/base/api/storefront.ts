// The settings of the shop's online store and its TV menu.

import type { QrDesign } from '../../../rules/shop/online/store/qrDesign.ts';
import {
  readSharedStore,
  readStorefront,
  readTvDisplay,
  type SharedStore,
  type StorefrontSettings,
  type TvDisplay,
} from '../../../rules/shop/online/store/storefrontRecord.ts';
import { readStorePreview, type StorePreview } from '../../../rules/shop/online/store/storePreview.ts';
import type { TvRecord } from '../../../rules/shop/online/store/tvRecord.ts';
import { isRecord, type JsonRecord, recordOf } from '../../../rules/values.ts';
import type { ApiClient } from './apiClient.ts';

export type StorefrontCalls = ReturnType<typeof createStorefrontCalls>;

/** Null when the answer holds no settings, so that nothing is saved over settings that nobody has seen. */
const settingsIn = ({ data }: JsonRecord): StorefrontSettings | null => (isRecord(data) ? readStorefront(data) : null);
const sharedIn = ({ data }: JsonRecord): SharedStore => readSharedStore(recordOf(data));
const displayIn = ({ data }: JsonRecord): TvDisplay => readTvDisplay(recordOf(data));

export const createStorefrontCalls = ({ apiGet, apiPost }: ApiClient) =>
  Object.freeze({
    getStorefrontSettings: async () => settingsIn(await apiGet('/v3/Storefront/Settings')),
    saveStorefrontSettings: async (settings: object) => settingsIn(await apiPost('/v3/Storefront/Settings', settings)),
    getStorefrontPreview: async (): Promise<StorePreview> =>
      readStorePreview(recordOf((await apiGet('/v3/Storefront/Preview')).data)),
    getTvDisplay: async () => displayIn(await apiGet('/v3/Storefront/TvDisplay')),
    saveTvDisplay: async (tv: TvRecord) => displayIn(await apiPost('/v3/Storefront/TvDisplay', tv)).tv,
    resetTvDisplay: async () => displayIn(await apiPost('/v3/Storefront/TvDisplay?reset=true')).tv,
    getQrDesign: async () => sharedIn(await apiGet('/v3/Storefront/QrDesign')),
    saveQrDesign: async (design: QrDesign) => sharedIn(await apiPost('/v3/Storefront/QrDesign', design)).qr,
    resetQrDesign: async () => sharedIn(await apiPost('/v3/Storefront/QrDesign?reset=true')).qr,
  });
