// The credits that pay for messages to customers: how many are left, what they were spent on, and buying more. The bank's page opens outside
// the till and may be closed at any moment, so no purchase is counted here: the balance is always the one that the server sends.

import { APP_ORIGIN } from '../../../../contracts/channels.ts';
import type { Log } from '../../../../contracts/log.ts';
import { usualPack, type WhatsAppPack, type WhatsAppPurchase } from '../../../../rules/shop/online/messageCredits.ts';
import type { WhatsAppCalls, WhatsAppSetting, WhatsAppSettingState } from '../../../base/api/whatsApp.ts';
import { createView, type Desk } from '../../../base/desk.ts';
import { isHttpsUrl } from '../../../base/links/webAddress.ts';
import { PAYMENT_RETURN_HASH } from '../../../base/paymentReturn.ts';
import { type Said, saidBy } from '../../../base/said.ts';

export interface CreditsView {
  readonly isLoading: boolean;
  /** Null when it could not be read. */
  readonly balance: number | null;
  /** Null when they could not be read. */
  readonly packs: readonly WhatsAppPack[] | null;
  readonly purchases: readonly WhatsAppPurchase[];
  readonly settings: WhatsAppSettingState | null;
  readonly chosen: WhatsAppPack | null;
  readonly isBuying: boolean;
  /** Why the last step failed. */
  readonly problem: Said | null;
}

export interface CreditsDeps {
  readonly whatsApp: WhatsAppCalls;
  /** The path of this page, "/index.html". */
  readonly path: string;
  readonly goToBank: (address: string) => void;
  readonly log: Log;
}

export interface CreditsDesk extends Desk<CreditsView> {
  load(): Promise<void>;
  /** Called when the user returns to the till, perhaps from the bank's page. */
  comeBack(): void;
  set(change: Partial<WhatsAppSetting>): Promise<void>;
  choose(pack: WhatsAppPack): void;
  buy(): Promise<void>;
  closeProblem(): void;
}

export const LOW_MESSAGE_BALANCE = 20;
export const isLow = (balance: number | null): boolean => balance !== null && balance <= LOW_MESSAGE_BALANCE;

export function createCreditsDesk({ whatsApp, path, goToBank, log }: CreditsDeps): CreditsDesk {
  const returnUrl = APP_ORIGIN + path + PAYMENT_RETURN_HASH; // the browser's own address for this page is private, so the bank gets this one
  const { change, view, subscribe } = createView<CreditsView>({
    isLoading: true,
    balance: null,
    packs: null,
    purchases: [],
    settings: null,
    chosen: null,
    isBuying: false,
    problem: null,
  });
  let asked = 0; // counts the readings of the balance: a late answer never replaces a newer one
  let wentToBank = false;
  let isSaving = false;

  /** Null when this part could not be read, so that the others are shown all the same. */
  async function read<T>(what: string, reply: Promise<T>): Promise<T | null> {
    try {
      return await reply;
    } catch (error) {
      log('messageCredits.notRead', { what, error: String(error) });
      return null;
    }
  }

  async function readAccount(): Promise<Pick<CreditsView, 'balance' | 'purchases'>> {
    const [balance, history] = await Promise.all([
      read('balance', whatsApp.getWhatsAppBalance()),
      read('history', whatsApp.listWhatsAppHistory()),
    ]);
    return { balance, purchases: history ?? view().purchases };
  }

  async function load(): Promise<void> {
    asked += 1;
    const question = asked;
    change({ isLoading: true });
    const [account, packs, settings] = await Promise.all([
      readAccount(),
      read('packs', whatsApp.listWhatsAppPacks()),
      read('setting', whatsApp.settings.load()),
    ]);
    if (question === asked) change({ ...account, packs, settings, chosen: packs && usualPack(packs), isLoading: false });
  }

  async function readAgain(): Promise<void> {
    asked += 1;
    const question = asked;
    const account = await readAccount();
    if (question === asked) change(account);
  }

  return Object.freeze<CreditsDesk>({
    view,
    subscribe,
    open() {
      void load();
      return () => {
        asked += 1;
      };
    },
    load,
    comeBack() {
      if (wentToBank && !view().isLoading) void readAgain();
    },
    async set(part) {
      const { settings: before } = view();
      if (!before?.canEdit || isSaving) return;
      isSaving = true;
      change({ settings: { ...before, setting: { ...before.setting, ...part } }, problem: null });
      try {
        change({ settings: await whatsApp.settings.save(part) });
      } catch (error) {
        log('messageCredits.settingNotSaved', { error: String(error) });
        change({ settings: before, problem: saidBy(error, 'subscription.waSettingSaveFailed') });
      }
      isSaving = false;
    },
    choose: (chosen) => change({ chosen }),
    async buy() {
      const { chosen, isBuying } = view();
      if (isBuying) return;
      if (!chosen) {
        change({ problem: 'subscription.selectPack' });
        return;
      }
      change({ isBuying: true, problem: null });
      try {
        const { paymentUrl, message: words } = await whatsApp.startWhatsAppRecharge(chosen.whatsAppPackageId, returnUrl);
        if (paymentUrl !== null && isHttpsUrl(paymentUrl)) {
          wentToBank = true;
          goToBank(paymentUrl);
        } else change({ problem: paymentUrl === null && words !== null ? { words } : 'subscription.sessionFailed' });
      } catch (error) {
        log('messageCredits.notBought', { error: String(error) });
        change({ problem: saidBy(error, 'subscription.rechargeFailed') });
      }
      change({ isBuying: false });
    },
    closeProblem: () => change({ problem: null }),
  });
}
