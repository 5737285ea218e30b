// Who is signed in, what he may do, and in which of his shops. Every screen asks here. What a later start needs is stored as soon as it is
// known; the screens are told once, when all of it is there, so that none is drawn with half a sign-in.

import type { TimerHandle } from '../../../contracts/clock.ts';
import type { Right } from '../../../contracts/rights.ts';
import { type Business, readBusinesses } from '../../../rules/session/businesses.ts';
import type { SignInAnswer } from '../../../rules/session/signInAnswer.ts';
import { idParam, type JsonRecord } from '../../../rules/values.ts';
import type { Rights } from '../../base/api/account.ts';
import { otherBusinessIds } from '../../base/bills/businessKeys.ts';
import { updateShopDataOwners } from '../../base/bills/shopDataOwners.ts';
import { createView, type Desk } from '../../base/desk.ts';
import type { Shop } from '../../base/shop.ts';
import { StorageKey } from '../../base/storageKeys.ts';
import { clearLocalDataKeepingOpenBills } from '../cleanup/signOutCleanup.ts';
import type { SignOutNews } from '../cleanup/signOutNews.ts';
import type { PageLife } from '../life/pageLife.ts';
import { pickBusiness, storedList, withBusiness } from './businesses.ts';
import { areSameRights, mayDo } from './rights.ts';
import { createRightsWatch } from './rightsWatch.ts';

export interface AuthDeps {
  readonly shop: Pick<
    Shop,
    'store' | 'session' | 'settings' | 'businessKeys' | 'calls' | 'scheduler' | 'status' | 'clock' | 'timers' | 'log'
  >;
  readonly news: Pick<SignOutNews, 'announceSignOut'>;
  readonly life: PageLife;
}

export interface AuthView {
  /** Null while nobody is signed in. The token only tells one sign-in from another; the server doesn't know it. */
  readonly user: { readonly token: string } | null;
  readonly permissions: readonly string[];
  readonly roleId: number | null;
  readonly businesses: readonly Business[];
  readonly selectedBusiness: Business | null;
  /** The sign-out is on its way to the server: what is begun now would be lost. */
  readonly isSigningOut: boolean;
}

export interface AuthActions {
  /** With an e-mail address or a mobile number; throws the refusal. */
  handleLogin(name: string, password: string): Promise<SignInAnswer>;
  /** Finishes a sign-in whose answer is here already. */
  handleOtpLoginResponse(answer: SignInAnswer): Promise<SignInAnswer>;
  /** Always ends on this computer. Whether anything is left open is asked before. */
  handleLogout(): Promise<void>;
  /** Throws the refusal; nothing has changed then. */
  handleSelectBusiness(business: Pick<Business, 'businessId' | 'businessName'>): Promise<void>;
  handleCreateBusiness(data: JsonRecord): Promise<Business>;
  /** The shop at hand has a new name. */
  renameBusiness(businessName: string): void;
  /** Roles or people were changed here: whoever is signed in may have a new name, or other rights. */
  noteStaffChange(): void;
  hasPermission(code: Right): boolean;
}

export type AuthDesk = Desk<AuthView> & AuthActions;

const SIGNED_OUT: AuthView = Object.freeze({
  user: null,
  permissions: [],
  roleId: null,
  businesses: [],
  selectedBusiness: null,
  isSigningOut: false,
});

const IDLE_MS = 30 * 60_000;
const LET_GO_MS = 1_500; // several times what a server needs; nobody stays at the till for a silent one

export function createAuth({ shop, news, life }: AuthDeps): AuthDesk {
  const { store, session, settings, businessKeys, calls, scheduler, status, clock, timers, log } = shop;
  const { account } = calls;
  const { change, view, subscribe } = createView<AuthView>(restored());

  const keep = (key: StorageKey, value: readonly unknown[]) => store.set(key, JSON.stringify(value));
  const user = () => {
    const token = account.getAuthToken();
    return token ? { token } : null;
  };

  /** As the last start left it. */
  function restored(): AuthView {
    const token = store.get(StorageKey.AUTH_TOKEN);
    if (!token) return SIGNED_OUT;
    const read = (key: StorageKey) => {
      const list = storedList(store, key);
      if (!list) log('auth.notRestored', { key });
      return list ?? [];
    };
    const businesses = readBusinesses(read(StorageKey.BUSINESSES));
    const selectedBusiness = pickBusiness(store, businesses);
    businessKeys.setCurrentBusinessId(selectedBusiness?.businessId);
    return {
      user: { token },
      permissions: read(StorageKey.PERMISSIONS).map(String),
      roleId: idParam(store.get(StorageKey.ROLE_ID)),
      businesses,
      selectedBusiness,
      isSigningOut: false,
    };
  }

  /** The role in the shop at hand; null when nobody can tell, and then the one known stays. On a slow line it may be last month's. */
  async function freshRole(): Promise<number | null> {
    const roleId = (await account.getProfile())?.roleId ?? null;
    if (roleId !== null) store.set(StorageKey.ROLE_ID, String(roleId));
    return roleId;
  }

  /** What was read for one shop isn't true of the next. */
  function forgetAnswers(): void {
    scheduler.reset();
    calls.whatsApp.settings.forget();
  }

  async function noteOwners(businesses: Parameters<typeof updateShopDataOwners>[1]): Promise<void> {
    updateShopDataOwners(store, businesses, await account.getProfile());
  }

  async function applySignIn(answer: SignInAnswer): Promise<SignInAnswer> {
    const { token, businesses, permissions } = answer;
    if (token === null) return answer;
    await noteOwners(businesses);
    store.remove(StorageKey.ROLE_ID);
    keep(StorageKey.PERMISSIONS, permissions);
    keep(StorageKey.BUSINESSES, businesses);
    store.remove(StorageKey.BUSINESS_ID);
    const selectedBusiness = pickBusiness(store, businesses);
    businessKeys.setCurrentBusinessId(selectedBusiness?.businessId);
    await calls.settings.refreshBusinessSettings();
    const roleId = await freshRole();
    change({ user: user(), permissions, roleId, businesses, selectedBusiness });
    void rights.ask();
    return answer;
  }

  /** The online orders on this till's bills, for whoever takes their money next. */
  async function letOrdersGo(): Promise<void> {
    let timer: TimerHandle = null;
    const late = new Promise<void>((done) => {
      timer = timers.setTimeout(done, LET_GO_MS);
    });
    await Promise.race([calls.onlineOrders.releaseAllBillLocks(), late]);
    timers.clearTimeout(timer);
  }

  let leaving: Promise<void> | null = null; // a second press of an impatient hand is the same sign-out

  async function signOut(): Promise<void> {
    const others = otherBusinessIds(store);
    change({ isSigningOut: true });
    try {
      await letOrdersGo();
      await account.signOutAccount();
      forgetAnswers();
      clearLocalDataKeepingOpenBills(store, session, others);
      settings.clearBusinessSettings(); // tells whoever shows money
      change(SIGNED_OUT);
      news.announceSignOut();
    } finally {
      change({ isSigningOut: false });
    }
  }

  async function refreshBusinesses(): Promise<void> {
    const token = account.getAuthToken();
    try {
      const listed = await account.listBusinesses();
      const { selectedBusiness } = view();
      if (listed.length === 0 || account.getAuthToken() !== token) return;
      const isAtHand = ({ businessId }: Business) => businessId === selectedBusiness?.businessId;
      const businesses = listed.map((one) => ({ ...one, selected: isAtHand(one) }));
      keep(StorageKey.BUSINESSES, businesses);
      change({ businesses, selectedBusiness: businesses.find(isAtHand) ?? selectedBusiness });
    } catch (error) {
      log('auth.businessesNotListed', { error: String(error) });
    }
  }

  function takeRights({ permissions, roleId }: Rights): void {
    const now = view();
    if (roleId !== null && roleId !== now.roleId) account.forgetProfile(); // it names the old role, and a reload would believe it
    if (!areSameRights(permissions, now.permissions)) {
      keep(StorageKey.PERMISSIONS, permissions);
      change({ permissions });
    }
    if (roleId !== null && roleId !== now.roleId) {
      store.set(StorageKey.ROLE_ID, String(roleId));
      change({ roleId });
    }
  }

  const rights = createRightsWatch({ account, status, life, clock, timers, onRights: takeRights });

  /** Nobody is signed out for being away, since his bills would wait for him; the log tells how long a till stood open. */
  function watchIdle(): () => void {
    const tell = () => view().user && log('auth.idle', { minutes: IDLE_MS / 60_000 });
    let timer = timers.setTimeout(tell, IDLE_MS);
    const end = life.onActivity(() => {
      timers.clearTimeout(timer);
      timer = timers.setTimeout(tell, IDLE_MS);
    });
    return () => {
      timers.clearTimeout(timer);
      end();
    };
  }

  return Object.freeze<AuthDesk>({
    view,
    subscribe,

    open() {
      if (view().user) {
        void freshRole().then((roleId) => roleId !== null && view().user && change({ roleId }));
        // At another till they may have been changed, and a shop renamed or added.
        void calls.settings.refreshBusinessSettings().then(refreshBusinesses);
      }
      const ends = [rights.open(), watchIdle()];
      return () => {
        for (const end of ends) end();
      };
    },

    handleLogin: async (name, password) => applySignIn(await account.signIn(name, password)),
    handleOtpLoginResponse: applySignIn,

    handleLogout() {
      leaving ??= signOut().finally(() => {
        leaving = null;
      });
      return leaving;
    },

    async handleSelectBusiness({ businessId, businessName }) {
      if (businessId === view().selectedBusiness?.businessId) return; // the way back to it is open without internet, too
      const left = businessKeys.currentBusinessId();
      await letOrdersGo();
      const permissions = (await account.switchBusiness(businessId)) ?? view().permissions;
      forgetAnswers();
      const roleId = (await freshRole()) ?? view().roleId;
      await noteOwners([{ businessId, businessName }]);
      settings.leaveBusiness(left);
      await calls.settings.refreshBusinessSettings();
      businessKeys.setCurrentBusinessId(businessId);
      const businesses = view().businesses.map((one) => ({ ...one, selected: one.businessId === businessId }));
      keep(StorageKey.BUSINESSES, businesses);
      const selectedBusiness = businesses.find(({ selected }) => selected) ?? { businessId, businessName, selected: true };
      change({ user: user(), permissions, roleId, businesses, selectedBusiness });
      void rights.ask();
    },

    async handleCreateBusiness(data) {
      const { businessId, businessName } = await account.createBusiness(data);
      const added = { businessId, businessName, selected: false };
      const businesses = withBusiness(view().businesses, added);
      keep(StorageKey.BUSINESSES, businesses);
      change({ businesses });
      return added;
    },

    renameBusiness(businessName) {
      const { selectedBusiness } = view();
      if (!selectedBusiness) return;
      const renamed = (business: Business) =>
        business.businessId === selectedBusiness.businessId ? { ...business, businessName } : business;
      const businesses = view().businesses.map(renamed);
      keep(StorageKey.BUSINESSES, businesses);
      change({ businesses, selectedBusiness: renamed(selectedBusiness) });
    },

    noteStaffChange() {
      account.forgetProfile();
      void rights.ask();
    },

    hasPermission: (code) => mayDo(view().permissions, view().roleId, code),
  });
}
