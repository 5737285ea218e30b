// Who is signed in, what he may do, and in which of his shops. What a later start needs is stored as soon as it is known, but the screens
// are informed only once, when everything is there, so that none of them renders an incomplete sign-in.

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
  /** True while the server is being told of the sign-out: anything begun now would be lost. */
  readonly isSigningOut: boolean;
}

export interface AuthActions {
  /** `name` is an e-mail address or a mobile number. Throws the server's refusal. */
  handleLogin(name: string, password: string): Promise<SignInAnswer>;
  /** Finishes a sign-in whose answer is here already. */
  handleOtpLoginResponse(answer: SignInAnswer): Promise<SignInAnswer>;
  /** Always signs out on this computer. The caller checks for open work before. */
  handleLogout(): Promise<void>;
  /** Throws the refusal; nothing has changed then. */
  handleSelectBusiness(business: Pick<Business, 'businessId' | 'businessName'>): Promise<void>;
  handleCreateBusiness(data: JsonRecord): Promise<Business>;
  /** Called when the current shop was renamed. */
  renameBusiness(businessName: string): void;
  /** Called after roles or staff were changed here: the signed-in user may have a new name or other rights. */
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
const LET_GO_MS = 1_500; // several times longer than a server needs; nobody should wait at the till for one that doesn't answer

export function createAuth({ shop, news, life }: AuthDeps): AuthDesk {
  const { store, session, settings, businessKeys, calls, scheduler, status, clock, timers, log } = shop;
  const { account } = calls;
  const { change, view, subscribe } = createView<AuthView>(restored());

  const keep = (key: StorageKey, value: readonly unknown[]) => store.set(key, JSON.stringify(value));
  const user = () => {
    const token = account.getAuthToken();
    return token ? { token } : null;
  };

  /** The sign-in as the last start has stored it. */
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

  /**
   * The user's role in the current shop. Null when it can't be found out; the known role then stays. On a slow connection the answer may be
   * a month old.
   */
  async function freshRole(): Promise<number | null> {
    const roleId = (await account.getProfile())?.roleId ?? null;
    if (roleId !== null) store.set(StorageKey.ROLE_ID, String(roleId));
    return roleId;
  }

  /** Answers for one shop don't apply to the next. */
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

  /** Unlocks the online orders on this till's bills, so that the next cashier can bill them. */
  async function letOrdersGo(): Promise<void> {
    let timer: TimerHandle = null;
    const late = new Promise<void>((done) => {
      timer = timers.setTimeout(done, LET_GO_MS);
    });
    await Promise.race([calls.onlineOrders.releaseAllBillLocks(), late]);
    timers.clearTimeout(timer);
  }

  let leaving: Promise<void> | null = null; // a second click on "sign out" joins the running one

  async function signOut(): Promise<void> {
    const others = otherBusinessIds(store);
    change({ isSigningOut: true });
    try {
      await letOrdersGo();
      await account.signOutAccount();
      forgetAnswers();
      clearLocalDataKeepingOpenBills(store, session, others);
      settings.clearBusinessSettings(); // also informs the screens that show amounts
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
    if (roleId !== null && roleId !== now.roleId) account.forgetProfile(); // it has the old role, which a reload would take over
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

  /** Nobody is signed out for being idle, since his open bills would have to wait for him; the log only notes that a till stood idle. */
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
        // Settings may have been changed at another till, and a shop may have been renamed or added.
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
      if (businessId === view().selectedBusiness?.businessId) return; // needs no server, so it works without internet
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
