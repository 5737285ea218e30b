import {
  checkReorderSettings,
  normalizeReorderSettings,
  type ReorderFault,
  type ReorderSettings,
} from '../../../../../rules/shop/reports/reorderSettings.ts';
import type { JsonRecord } from '../../../../../rules/values.ts';
import type { ReportCalls } from '../../../../base/api/reports.ts';
import { createView } from '../../../../base/desk.ts';

/** As typed. */
export type ReorderForm = Readonly<Record<keyof ReorderSettings, string>>;

export interface ReorderSettingsView {
  readonly form: ReorderForm;
  readonly saving: boolean;
  readonly problem: ReorderFault | 'error' | { readonly words: string } | null;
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
    async save(onSaved: (data: JsonRecord['data']) => void): Promise<void> {
      const { form, saving } = shown.view();
      if (saving) return;
      const problem = checkReorderSettings(form);
      change({ problem, saving: problem === null });
      if (problem) return;
      try {
        const { data } = await save(normalizeReorderSettings(form));
        onSaved(data);
      } catch (error) {
        const words = error instanceof Error ? error.message : '';
        change({ problem: words === '' ? 'error' : { words } });
      }
      change({ saving: false });
    },
  });
}
