// Values that are set when the program is built: addresses and contacts of the seller. Without a value, its link, line or row is left out.

import { httpsUrlOrEmpty } from './links/webAddress.ts';

export interface BuildSettings {
  /** The version of this program, such as "2.0.0". */
  readonly version: string;
  readonly phoneAppUrl: string;
  readonly webAppUrl: string;
  readonly desktopDownloadUrl: string;
  /** The address of the shops' public pages, without a slash at the end. */
  readonly storeBaseUrl: string;
  readonly supportEmail: string;
  readonly supportPhone: string;
  /** The address of a chat with the seller's support. */
  readonly supportChatUrl: string;
  /** Figures that the sign-in page shows about the product: "4.8", "2,400+" and "10,000+". */
  readonly rating: string;
  readonly reviews: string;
  readonly shops: string;
}

/** `given` holds the values passed to the build, by the names of the fields. */
export function readBuildSettings(version: string, given: Readonly<Record<string, string | undefined>>): BuildSettings {
  const words = (name: keyof BuildSettings) => given[name]?.trim() ?? '';
  const address = (name: keyof BuildSettings) => httpsUrlOrEmpty(words(name));
  return Object.freeze<BuildSettings>({
    version,
    phoneAppUrl: address('phoneAppUrl'),
    webAppUrl: address('webAppUrl'),
    desktopDownloadUrl: address('desktopDownloadUrl'),
    storeBaseUrl: address('storeBaseUrl').replace(/\/+$/, ''),
    supportEmail: words('supportEmail'),
    supportPhone: words('supportPhone'),
    supportChatUrl: address('supportChatUrl'),
    rating: words('rating'),
    reviews: words('reviews'),
    shops: words('shops'),
  });
}
