import { useEffect, useMemo, useState } from 'react';
import type { JsonRecord } from '../../../../rules/values.ts';
import type { ReportCallPair, ReportCalls, ReportName } from '../../../base/api/reports.ts';
import { saveFile } from '../../../base/browser/saveFile.ts';
import type { ShopMoney } from '../../../base/money.ts';
import { useShop } from '../../../base/ShopProvider.tsx';
import { useDesk } from '../../../base/useDesk.tsx';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';
import {
  type BusinessChoice,
  type BusinessFilterKey,
  type BusinessFilterState,
  businessFilterKey,
  businessFilterOf,
  businessIdsOf,
  choiceToRemember,
  rememberedChoice,
} from './businessChoice.ts';
import { moneyOf } from './reportAnswer.ts';
import { createReportDesk, type ReportDesk, type ReportOptions, type ReportView } from './reportDesk.ts';

export interface BusinessFilterUse extends BusinessFilterState {
  readonly currentId: number | null;
  readonly setChoice: (choice: BusinessChoice) => void;
}

export interface Report<Answer = unknown> {
  readonly desk: ReportDesk;
  readonly view: ReportView<Answer>;
  readonly businessFilter: BusinessFilterUse;
  /** Writes amounts in the report's currency. */
  readonly money: ShopMoney;
}

export interface UseReportOptions extends ReportOptions {
  /** Without it, the report is always about the current business. */
  readonly businessFilterKey?: BusinessFilterKey;
}

/** The name of a report, or the calls of one that has a request of its own. */
export type ReportSource = ReportName | ((reports: ReportCalls) => ReportCallPair);

const callsOf = (source: ReportSource, reports: ReportCalls): ReportCallPair =>
  typeof source === 'function' ? source(reports) : reports.report(source);

/**
 * The state of every report screen. `read` turns the server's answer into that of this report; until there is one, it gets an empty answer.
 */
export function useReport<Answer>(
  source: ReportSource,
  read: (answer: JsonRecord) => Answer,
  { businessFilterKey: key, ...options }: UseReportOptions = {},
): Report<Answer> {
  const { calls, dates, money: own } = useShop();
  const [desk, view] = useDesk(() => createReportDesk({ ...callsOf(source, calls.reports), dates, saveFile }, read, options));
  const businessFilter = useBusinessFilter(key);
  const { choice, currentId } = businessFilter;
  useEffect(() => desk.askFor(businessIdsOf(choice, currentId)), [desk, choice, currentId]);
  const { currency } = view.origin;
  const money = useMemo(() => moneyOf(own, currency), [own, currency]);
  return { desk, view, businessFilter, money };
}

function useBusinessFilter(key: BusinessFilterKey | undefined): BusinessFilterUse {
  const { store } = useShop();
  const { businesses, selectedBusiness, hasPermission } = useAuth();
  const currentId = selectedBusiness?.businessId ?? null;
  const place = key && businessFilterKey(key);
  const [stored, setStored] = useState(() => (place === undefined ? null : store.get(place)));
  const remembered = rememberedChoice(stored, currentId);
  const isStale = stored !== null && currentId !== null && remembered === null;
  useEffect(() => {
    if (place !== undefined && isStale) store.remove(place);
  }, [store, place, isStale]);
  return {
    ...businessFilterOf(key, remembered, { businesses, currentId, hasPermission }),
    currentId,
    setChoice(choice) {
      if (place === undefined || currentId === null) return;
      const entry = choiceToRemember(choice, currentId);
      store.set(place, entry);
      setStored(entry); // also when the storage was full
    },
  };
}
