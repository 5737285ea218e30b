// The customers to ask for money today. They are stored on this computer, so the list needs no server.

import type { Log } from '../../../../contracts/log.ts';
import { type CollectionsSummary, collectionsDueSummary } from '../../../../rules/shop/customers/collectionsDue.ts';
import { BYTE_ORDER_MARK, csvFile } from '../../../base/csvFile.ts';
import { createView, type Desk } from '../../../base/desk.ts';
import { type Said, saidBy } from '../../../base/said.ts';
import type { ServerFile } from '../../../base/serverFile.ts';
import type { Shop } from '../../../base/shop.ts';
import { toCsv } from '../../../base/toCsv.ts';
import type { Translate } from '../../../locales/translate.ts';
import { collectionRows } from './collectionsCsv.ts';

export interface CollectionsView {
  /** Null until the customers have loaded. */
  readonly due: CollectionsSummary | null;
  readonly problem: Said | null;
  /** How many customers the last export holds. */
  readonly exported: { readonly count: number } | null;
}

export interface CollectionsDeps extends Pick<Shop, 'money' | 'dates'> {
  readonly calls: Pick<Shop['calls'], 'customers'>;
  readonly log: Log;
  readonly saveFile: (file: ServerFile) => void;
}

export interface CollectionsDesk extends Desk<CollectionsView> {
  load(): void;
  exportAll(t: Translate): void;
  forgetProblem(): void;
  forgetExported(): void;
}

export function createCollectionsDesk({ calls, money, dates, log, saveFile }: CollectionsDeps): CollectionsDesk {
  const { change, view, subscribe } = createView<CollectionsView>({ due: null, problem: null, exported: null });
  let asked = 0;

  async function load(): Promise<void> {
    asked += 1;
    const mine = asked;
    change({ problem: null });
    try {
      const customers = await calls.customers.listCustomers();
      if (mine === asked) change({ due: collectionsDueSummary(customers, dates.todayKey()) });
    } catch (error) {
      log('collections.notLoaded', { error: String(error) });
      if (mine === asked) change({ problem: saidBy(error, 'reports.failedToLoad') });
    }
  }

  return Object.freeze<CollectionsDesk>({
    view,
    subscribe,
    open() {
      void load();
      return () => {
        asked += 1;
      };
    },
    load: () => void load(),
    exportAll(t) {
      const { due } = view();
      if (!due || due.rows.length === 0) return;
      const csv = BYTE_ORDER_MARK + toCsv(collectionRows(due, t, dates, money));
      saveFile(csvFile(`Collections-Due-${dates.todayKey()}.csv`, csv));
      change({ exported: { count: due.rows.length } });
    },
    forgetProblem: () => change({ problem: null }),
    forgetExported: () => change({ exported: null }),
  });
}
