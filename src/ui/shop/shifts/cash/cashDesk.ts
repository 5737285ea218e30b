// Cash put into the drawer or taken out of it during a shift. Category and payment type come from the shop's own lists with the first entry
// preselected, so that mostly an amount and Enter are enough.

import type { Log } from '../../../../contracts/log.ts';
import type { CashOption } from '../../../../rules/shop/shifts/cashOption.ts';
import type { CashEntry, ShiftCalls } from '../../../base/api/shifts.ts';
import { createView } from '../../../base/desk.ts';
import type { ShopMoney } from '../../../base/money.ts';
import { type Said, saidBy } from '../../../base/said.ts';

export type CashMode = 'in' | 'out';

export interface CashView {
  /** As typed. */
  readonly amount: string;
  readonly reason: string;
  readonly categories: readonly CashOption[];
  readonly paymentTypes: readonly CashOption[];
  readonly categoryId: string | null;
  readonly paymentTypeId: string | null;
  readonly problem: Said | null;
  readonly busy: boolean;
}

export interface CashDeskDeps {
  readonly mode: CashMode;
  readonly calls: Pick<ShiftCalls, 'listCashCategories' | 'listCashPaymentTypes'>;
  readonly money: Pick<ShopMoney, 'roundHalfUp'>;
  readonly log: Log;
}

const DIRECTION = { in: 1, out: 2 } as const;

export function createCashDesk({ mode, calls, money, log }: CashDeskDeps) {
  const { change, ...shown } = createView<CashView>({
    amount: '',
    reason: '',
    categories: [],
    paymentTypes: [],
    categoryId: null,
    paymentTypeId: null,
    problem: null,
    busy: false,
  });

  const load = (list: Promise<readonly CashOption[]>) =>
    list.catch((error: unknown): readonly CashOption[] => {
      log('shifts.cashListNotRead', { error: String(error) });
      return [];
    });

  let loaded: Promise<unknown> = Promise.resolve();

  return Object.freeze({
    ...shown,
    open() {
      const categories = load(calls.listCashCategories()).then((all) => {
        const ofThisWay = all.filter(({ type }) => type === DIRECTION[mode]);
        const offered = ofThisWay.length > 0 ? ofThisWay : all;
        change({ categories: offered, categoryId: offered[0]?.id ?? null });
      });
      const paymentTypes = load(calls.listCashPaymentTypes()).then((all) =>
        change({ paymentTypes: all, paymentTypeId: all[0]?.id ?? null }),
      );
      loaded = Promise.all([categories, paymentTypes]);
      return () => undefined;
    },
    set: (fields: Partial<Pick<CashView, 'amount' | 'reason' | 'categoryId' | 'paymentTypeId'>>) => change(fields),
    /** `record` is the shift's own action. When it is refused, the fields keep what was entered. */
    async save(record: (entry: CashEntry) => Promise<unknown>, onSaved: () => void): Promise<void> {
      const { amount: typed, reason, busy } = shown.view();
      if (busy) return;
      const amount = money.roundHalfUp(typed);
      if (!(amount > 0)) return change({ problem: 'shift.enterValidAmount' });
      change({ problem: null, busy: true });
      await loaded; // the amount may be typed before the lists have loaded
      const { categoryId, paymentTypeId } = shown.view();
      if (categoryId === null || paymentTypeId === null) {
        return change({ busy: false, problem: 'shift.selectCategoryPaymentType' });
      }
      try {
        await record({
          amount,
          comment: reason.trim(),
          categoryId: Number(categoryId),
          paymentTypeId: Number(paymentTypeId),
        });
      } catch (error) {
        return change({ busy: false, problem: saidBy(error, 'shift.cashMovementFailed') });
      }
      change({ busy: false });
      onSaved();
    },
  });
}
