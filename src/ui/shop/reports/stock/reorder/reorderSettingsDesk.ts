import type { ReorderReply } from '../../../../../rules/shop/reports/reorderReply.ts';
import {
  checkReorderSettings,
  normalizeReorderSettings,
  type ReorderSettings,
} from '../../../../../rules/shop/reports/reorderSettings.ts';
import type { ReportCalls } from '../../../../base/api/reports.ts';
import { createView } from '../../../../base/desk.ts';
import { type Said, saidBy } from '../../../../base/said.ts';
import { reorderSaid } from '../../../../locales/features/reorder.ts';

/** As typed. */
export type ReorderForm = Readonly<Record<keyof ReorderSettings, string>>;

export interface ReorderSettingsView {
  readonly form: ReorderForm;
  readonly saving: boolean;
  readonly problem: Said | null;
}

const typed = ({ leadDays, coverDays, safetyDays, windowDays }: ReorderSettings): ReorderForm => ({
  leadDays: String(leadDays),
  coverDays: String(coverDays),
  safetyDays: String(safetyDays),
  windowDays: String(windowDays),
});

export function createReorderSettingsDesk(save: ReportCalls['saveReorderSettings'], settings: ReorderSettings) {
  const { change, ...shown } = createView<ReorderSettingsView>({ form: typed(settings), saving: false, problem: null });
  return Object.freeze({
    ...shown,
    type: (part: Partial<ReorderForm>) => change({ form: { ...shown.view().form, ...part } }),
    async save(onSaved: (reply: ReorderReply | null) => void): Promise<void> {
      const { form, saving } = shown.view();
      if (saving) return;
      const fault = checkReorderSettings(form);
      if (fault) return change({ problem: reorderSaid(fault) });
      change({ problem: null, saving: true });
      try {
        onSaved(await save(normalizeReorderSettings(form)));
      } catch (error) {
        change({ problem: saidBy(error, reorderSaid('error')) });
      }
      change({ saving: false });
    },
  });
}
