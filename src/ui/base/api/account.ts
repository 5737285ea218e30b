// Signing in and out, the businesses of an account, and who is signed in. What a later start needs of an answer is stored here at once.

import type { Log } from '../../../contracts/log.ts';
import { type Business, readBusinesses } from '../../../rules/session/businesses.ts';
import { codesIn } from '../../../rules/session/permissions.ts';
import { readSignInAnswer, type SignInAnswer } from '../../../rules/session/signInAnswer.ts';
import { type BusinessDetail, readBusinessDetail } from '../../../rules/shop/receipts/businessHeader.ts';
import {
  firstTextIn,
  idParam,
  isRecord,
  type JsonRecord,
  recordOf,
  recordsOf,
  text,
  textOf,
  trimmedTextOf,
} from '../../../rules/values.ts';
import { type PageStore, readStoredJson } from '../pageStore.ts';
import { StorageKey } from '../storageKeys.ts';
import { listIn } from './answer.ts';
import type { ApiClient } from './apiClient.ts';
import { mayHaveArrived } from './apiError.ts';

export interface AccountDeps {
  readonly api: ApiClient;
  readonly store: PageStore;
  readonly session: PageStore;
  readonly newUuid: () => string;
  readonly log: Log;
}

export interface NewBusiness {
  readonly signupToken: string;
  readonly businessTypeId: number;
  readonly businessName?: string;
  readonly businessEmail?: string;
  readonly businessPhone: string;
}

/** Restaurant, grocery and so on. */
export interface BusinessType {
  readonly id: number;
  readonly name: string;
}

export interface Rights {
  readonly permissions: readonly string[];
  /** Null when the answer named no role. */
  readonly roleId: number | null;
}

/** Identifies a code that was sent, in the server's own form. */
export type RequestId = string | number;

export interface SentCode {
  readonly requestId: RequestId;
  readonly otp: string;
}

export interface ContactChange {
  /** Empty when no code was sent. */
  readonly requestId: string;
  /** False when the change is already in force. */
  readonly requiresOtp: boolean;
  /** Why no code was sent; null when the server gave no reason. */
  readonly message: string | null;
}

export interface AccountCalls {
  /** `name` is an e-mail address or a mobile number. */
  signIn(name: string, password: string): Promise<SignInAnswer>;
  /** Signs out on this computer even when the server can't be reached. */
  signOutAccount(): Promise<void>;
  /** Returns the user's rights in that business; null when the answer names none, and then his rights stay as they were. */
  switchBusiness(businessId: number): Promise<readonly string[] | null>;
  /** When the answer to an earlier try got lost, this finds the business that the try has created: a second one could never be removed. */
  createBusiness(record: JsonRecord): Promise<Business>;
  /** Returns the id with which the code is verified. */
  requestSignUpCode(record: JsonRecord, channel: 'mobile' | 'email'): Promise<RequestId>;
  verifySignUpCode(code: SentCode): Promise<SignInAnswer>;
  registerBusiness(business: NewBusiness): Promise<SignInAnswer>;
  hasAuthToken(): boolean;
  getAuthToken(): string | null;
  /** The id under which the server knows this computer: a sign-in elsewhere with the same id would end this one. */
  getChannelDeviceId(): string;
  getCountryList(): Promise<readonly Country[]>;
  getBusinessDetail(): Promise<BusinessDetail>;
  /** The newest state, for callers that change a part of the profile: the server takes the profile only as a whole. */
  getBusinessDetailNow(): Promise<BusinessDetail>;
  /** The user's businesses as they are now: the list stored on this computer is newer than a cached answer. */
  listBusinesses(): Promise<readonly Business[]>;
  /** The rights as they are now: those in a cached answer may have been taken away since. Null when the answer names none. */
  getMyPermissions(): Promise<Rights | null>;
  /** All callers share one list; after a failure the next call asks the server again. */
  loadBusinessTypes(): Promise<readonly BusinessType[]>;
  /** The profile as the server last told it in this window; null before that. */
  readProfileCache(): UserProfile | null;
  /** Makes the next `getProfile` ask the server. */
  forgetProfile(): void;
  /** Null when neither the server nor this computer can tell. */
  getProfile(): Promise<UserProfile | null>;
  /** The whole account as the server has it; without internet, as the server last told it. */
  readOwnAccount(): Promise<OwnAccount>;
  editBusinessProfile(record: JsonRecord): Promise<unknown>;
  /** Rises with every change of the profile made here, so that a screen that keeps a copy reads it again. */
  profileVersion(): number;
  changeOwnPassword(record: JsonRecord): Promise<unknown>;
  requestEmailChange(email: string): Promise<ContactChange>;
  verifyEmailChange(code: SentCode): Promise<unknown>;
  requestMobileChange(mobileNumber: string): Promise<ContactChange>;
  verifyMobileChange(code: SentCode): Promise<unknown>;
}

const PROFILE_CACHE = 'pos_profile_cache';

const detailIn = ({ detail }: JsonRecord) => recordOf(detail);

export function createAccountCalls({ api, store, session, newUuid, log }: AccountDeps): AccountCalls {
  const { apiGet, apiPost, apiPut } = api;
  const getAuthToken = () => store.get(StorageKey.AUTH_TOKEN);

  function getChannelDeviceId(): string {
    const known = store.get(StorageKey.CHANNEL_DEVICE_ID);
    if (known) return known;
    const id = `web-${newUuid()}`;
    store.set(StorageKey.CHANNEL_DEVICE_ID, id);
    return id;
  }

  /** Identifies this page to the server in every request for a token. */
  const device = () => ({ channelDeviceId: getChannelDeviceId(), fcmToken: '' });

  function keepToken(token: string | null): void {
    if (token !== null) store.set(StorageKey.AUTH_TOKEN, token);
  }

  function signedInBy(reply: JsonRecord): SignInAnswer {
    const answer = readSignInAnswer(reply);
    keepToken(answer.token);
    return answer;
  }

  function readProfileCache(): UserProfile | null {
    const cached = readStoredJson(session, PROFILE_CACHE);
    if (!isRecord(cached) || cached.token !== getAuthToken() || !isRecord(cached.profile)) return null;
    return 'roleId' in cached.profile ? readProfile(cached.profile) : null;
  }

  const listBusinesses = async () => readBusinesses((await api.apiGetNow('/v1/Business/list')).business);

  let unansweredName: unknown = null; // the name of a new business whose creation got no answer: the server may have made it
  async function businessMadeAs(name: unknown): Promise<Business | null> {
    const known = readBusinesses(readStoredJson(store, StorageKey.BUSINESSES)).map(({ businessId }) => businessId);
    const isNew = ({ businessId, businessName }: Business) => businessName === name && !known.includes(businessId);
    return (await listBusinesses()).find(isNew) ?? null;
  }

  let profileVersion = 0;

  const forgetProfile = () => session.remove(PROFILE_CACHE);

  /** Also forgets the stored profile, which is outdated then. */
  async function changeOwnAccount(change: string, record: object): Promise<ContactChange> {
    const reply = await apiPut(`/v1/Manage/Change${change}`, record);
    forgetProfile();
    const { requestId, requiresOtp } = detailIn(reply);
    return { requestId: String(requestId ?? ''), requiresOtp: requiresOtp !== false, message: text(reply.message) };
  }

  let businessTypes: Promise<readonly BusinessType[]> | null = null; // null until somebody asks, and after a failure
  async function fetchBusinessTypes(): Promise<readonly BusinessType[]> {
    const { data } = await apiGet('/v1/list/BusinessType');
    return recordsOf(data).map(({ businessTypeId, name }) => ({ id: Number(businessTypeId), name: String(name ?? '') }));
  }

  return Object.freeze<AccountCalls>({
    async signIn(name, password) {
      store.remove(StorageKey.AUTH_TOKEN);
      const reply = name.includes('@')
        ? await apiPost('/v1/account/logonE', { email: name, password, ...device() })
        : await apiPost('/v1/account/logonM', { msisdn: name, password, ...device() });
      return signedInBy(reply);
    },

    async signOutAccount() {
      await apiPost('/v1/account/Signout').catch((error: unknown) => log('account.signOutFailed', { error: String(error) }));
      for (const key of [StorageKey.AUTH_TOKEN, StorageKey.BUSINESS_ID, StorageKey.POS_DEVICE_ID]) store.remove(key);
    },

    async switchBusiness(businessId) {
      const reply = await apiPost('/v1/Business/Switch', { businessId, channelDeviceId: getChannelDeviceId() });
      const { token, permissions } = detailIn(reply);
      keepToken(text(token));
      const codes = permissions == null ? null : codesIn(permissions);
      if (codes) store.set(StorageKey.PERMISSIONS, JSON.stringify(codes));
      store.set(StorageKey.BUSINESS_ID, String(businessId));
      return codes;
    },

    async createBusiness(record) {
      const made = record.name === unansweredName ? await businessMadeAs(record.name) : null;
      if (made) return made;
      const { business } = await apiPost('/v1/Business/Create', record).catch((error: unknown) => {
        unansweredName = mayHaveArrived(error) ? record.name : null;
        throw error;
      });
      const [created] = readBusinesses([business]);
      if (!created) throw new Error('The server named no new business');
      return created;
    },

    async requestSignUpCode(record, channel) {
      store.remove(StorageKey.AUTH_TOKEN);
      const path = channel === 'mobile' ? '/v1/account/Register/MobileNumber' : '/v1/account/Register/Email';
      const { requestId } = detailIn(await apiPost(path, record));
      return typeof requestId === 'number' ? requestId : textOf(requestId);
    },

    verifySignUpCode: async ({ requestId, otp }) =>
      signedInBy(await apiPost('/v1/account/Register/verify', { requestId, otp, ...device(), verifyOnly: true })),

    async registerBusiness({ signupToken, businessTypeId, businessName = '', businessEmail = '', businessPhone }) {
      const name = businessName.trim();
      const business = {
        signupToken,
        businessTypeId,
        ...(name !== '' && { businessName: name }),
        businessEmail: businessEmail.trim(),
        businessPhone: businessPhone.trim(),
      };
      return signedInBy(await apiPost('/v1/account/Register/business', { ...business, ...device() }));
    },

    hasAuthToken: () => Boolean(getAuthToken()),
    getAuthToken,
    getChannelDeviceId,
    getCountryList: async () => listIn(await apiGet('/v1/list/Country'), readCountry),
    getBusinessDetail: async () => businessDetailIn(await apiGet('/v1/Business/Detail')),
    getBusinessDetailNow: async () => businessDetailIn(await api.apiGetNow('/v1/Business/Detail')),
    listBusinesses,
    async getMyPermissions() {
      const { permissions, roleId } = await api.apiGetNow('/v1/Manage/MyPermissions');
      return typeof permissions === 'string' ? { permissions: codesIn(permissions), roleId: idParam(roleId) } : null;
    },
    loadBusinessTypes() {
      businessTypes ??= fetchBusinessTypes().catch((error: unknown) => {
        businessTypes = null;
        throw error;
      });
      return businessTypes;
    },

    readProfileCache,
    forgetProfile,

    async getProfile() {
      const known = readProfileCache();
      if (known) return known;
      const token = getAuthToken();
      try {
        const { user } = await apiGet('/v1/Manage/Profile');
        if (!isRecord(user)) return null;
        const profile = readProfile({ ...user, email: user.userEmail, mobile: user.userMobileNumber });
        if (token !== getAuthToken()) return null; // about a user who has signed out meanwhile: his role isn't the next user's
        session.set(PROFILE_CACHE, JSON.stringify({ token, profile }));
        return profile;
      } catch (error) {
        log('account.noProfile', { error: String(error) });
        return null;
      }
    },

    async editBusinessProfile(record) {
      try {
        return await apiPut('/v3/Manage/EditBusinessProfile', record);
      } finally {
        profileVersion += 1; // also after a failure: the server may have saved the change
      }
    },
    profileVersion: () => profileVersion,
    readOwnAccount: async () => ownAccountIn(await apiGet('/v1/Manage/Profile')),
    changeOwnPassword: (record) => changeOwnAccount('Password', record),
    requestEmailChange: (email) => changeOwnAccount('Email', { email }),
    verifyEmailChange: (code) => changeOwnAccount('EmailValidotp', code),
    requestMobileChange: (mobileNumber) => changeOwnAccount('MobileNumber', { mobileNumber }),
    verifyMobileChange: (code) => changeOwnAccount('MobileNumberValidotp', code),
  });
}

/** Some servers send the fields without a wrapper. */
function businessDetailIn({ data, business, ...reply }: JsonRecord): BusinessDetail {
  const found = [data, business].find(isRecord);
  const detail = readBusinessDetail(found ?? reply);
  if (!found && detail.name === '') throw new Error(''); // empty: each screen has its own text for this failure
  return detail;
}

export type Country = ReturnType<typeof readCountry>;
const readCountry = ({ name, phoneCode, currencyCode, currencyName }: JsonRecord) => ({
  name: trimmedTextOf(name),
  /** "91". */
  phoneCode: trimmedTextOf(phoneCode),
  currencyCode: trimmedTextOf(currencyCode),
  currencyName: trimmedTextOf(currencyName),
});

export type UserProfile = ReturnType<typeof readProfile>;
const readProfile = ({ userName, roleName, roleId, userId, email, mobile }: JsonRecord) => ({
  userName: String(userName ?? ''),
  roleName: String(roleName ?? ''),
  roleId: idParam(roleId),
  userId: idParam(userId),
  email: String(email ?? ''),
  mobile: String(mobile ?? ''),
});

/** The signed-in person's own account; what the server didn't tell is empty. */
export type OwnAccount = ReturnType<typeof ownAccountIn>;
function ownAccountIn(reply: JsonRecord) {
  const told = [reply.user, reply.data, reply].find(isRecord) ?? {};
  return {
    name: firstTextIn(told, 'userName', 'displayName'),
    email: firstTextIn(told, 'userEmail', 'email'),
    /** Without the country code. */
    mobile: firstTextIn(told, 'userMobileNumber', 'mobileNumber'),
    dialCode: Number(told.userPhoneCode) > 0 ? String(told.userPhoneCode) : '',
    createdDate: trimmedTextOf(told.createdDate),
    modifiedDate: trimmedTextOf(told.modifiedDate),
  };
}
