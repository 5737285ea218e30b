import { useEffect, useMemo, useState } from 'react';
import type { ReportCalls, ReportName } from '../../../base/api/reports.ts';
import { saveFile } from '../../../base/browser/saveFile.ts';
import type { ShopMoney } from '../../../base/money.ts';
import { useShop } from '../../../base/ShopProvider.tsx';
import { useDesk } from '../../../base/useDesk.tsx';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';
import { moneyOf } from './answerMoney.ts';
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
import { createReportDesk, type ReportCallPair, type ReportDesk, type ReportOptions, type ReportView } from './reportDesk.ts';

export interface BusinessFilterUse extends BusinessFilterState {
  readonly currentId: number | null;
  readonly setChoice: (choice: BusinessChoice) => void;
}

export interface Report {
  readonly desk: ReportDesk;
  readonly view: ReportView;
  readonly businessFilter: BusinessFilterUse;
  /** In which its amounts are. */
  readonly money: ShopMoney;
}

export interface UseReportOptions extends ReportOptions {
  /** Reports without it tell of the current business only. */
  readonly businessFilterKey?: BusinessFilterKey;
}

/** For reports that are asked for in another way than the rest. */
export type ReportSource = ReportName | ((reports: ReportCalls) => ReportCallPair);

const callsOf = (source: ReportSource, reports: ReportCalls): ReportCallPair =>
  typeof source === 'function'
    ? source(reports)
    : { fetch: reports[`fetch${source}Report`], download: reports[`download${source}Report`] };

/** What every report screen runs on. */
export function useReport(source: ReportSource, { businessFilterKey: key, ...options }: UseReportOptions = {}): Report {
  const { calls, dates, money: own } = useShop();
  const [desk, view] = useDesk(() => createReportDesk({ ...callsOf(source, calls.reports), dates, saveFile }, options));
  const businessFilter = useBusinessFilter(key);
  const { choice, currentId } = businessFilter;
  useEffect(() => desk.askFor(businessIdsOf(choice, currentId)), [desk, choice, currentId]);
  const money = useMemo(() => moneyOf(own, view.responseExtra), [own, view.responseExtra]);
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
      setStored(entry); // also when there was no room for it
    },
  };
}
