export interface SpokenLanguage {
  readonly code: string;
  /** In English. */
  readonly name: string;
  /** As those who speak it write it. */
  readonly nativeName: string;
}
