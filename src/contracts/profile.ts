// The settings of this copy of the program: which server it works with, whether it may upload, and where its data is stored.

export const ProfileName = Object.freeze({ Dev: 'dev', Uat: 'uat', Prod: 'prod' });
export type ProfileName = (typeof ProfileName)[keyof typeof ProfileName];

export interface Profile {
  readonly name: ProfileName;
  /** Scheme, host and port only: the one allowed origin. */
  readonly apiOrigin: string;
  /** Empty, or "/" and plain segments, put before every API path. */
  readonly apiBasePath: string;
  readonly pushEnabled: boolean;
  /** Exactly one entry, the API origin. */
  readonly allowedOrigins: readonly string[];
  readonly userDataDir: string;
  readonly storeBase?: string;
  readonly updateUrl?: string;
  readonly helpUrl?: string;
  readonly updateGraceHours?: number;
  readonly appId?: string;
  /** True = made from the build profile of a shop build. */
  readonly bundled?: boolean;
}

export interface BuildProfile {
  readonly name: 'uat' | 'prod';
  readonly apiOrigin: string;
  readonly apiBasePath: string;
  readonly pushEnabled: boolean;
  readonly storeBase: string;
  readonly updateUrl: string;
  readonly helpUrl: string;
  readonly updateGraceHours: number;
  readonly appId: string;
}
