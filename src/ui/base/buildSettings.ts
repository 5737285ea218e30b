// What whoever builds the program fills in: addresses and people of the seller. Empty ones leave their link, line or row out.

import { httpsUrlOrEmpty } from './links/webAddress.ts';

export interface BuildSettings {
  /** Of this program, "2.0.0". */
  readonly version: string;
  readonly phoneAppUrl: string;
  readonly webAppUrl: string;
  readonly desktopDownloadUrl: string;
  /** Where the shops' own online pages stand, without a slash at the end. */
  readonly storeBaseUrl: string;
  readonly supportEmail: string;
  readonly supportPhone: string;
  /** Opens a chat with the seller's support: an address of the messenger. */
  readonly supportChatUrl: string;
  /** What the sign-in page tells of other shops: "4.8", "2,400+" and "10,000+". */
  readonly rating: string;
  readonly reviews: string;
  readonly shops: string;
}

/** `given` is what the build was started with, by the names of the fields. */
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
