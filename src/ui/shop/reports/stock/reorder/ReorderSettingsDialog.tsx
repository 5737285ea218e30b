import type { ReorderReply } from '../../../../../rules/shop/reports/reorderReply.ts';
import { REORDER_LIMITS, REORDER_WINDOWS, type ReorderSettings } from '../../../../../rules/shop/reports/reorderSettings.ts';
import { useShop } from '../../../../base/ShopProvider.tsx';
import { useDesk } from '../../../../base/useDesk.tsx';
import { useSaid } from '../../../../base/useSaid.tsx';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { Select } from '../../../../kit/choices/Select.tsx';
import { Field } from '../../../../kit/fields/Field.tsx';
import { NumberInput } from '../../../../kit/fields/NumberInput.tsx';
import { Dialog } from '../../../../kit/over/Dialog.tsx';
import { ErrorAlert } from '../../../../kit/says/ErrorAlert.tsx';
import { reorderText } from '../../../../locales/features/reorder.ts';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { createReorderSettingsDesk } from './reorderSettingsDesk.ts';

export interface ReorderSettingsDialogProps {
  readonly settings: ReorderSettings;
  readonly onClose: () => void;
  /** Called with the new list, or with null when the server sent none. */
  readonly onSaved: (reply: ReorderReply | null) => void;
}

const FIELDS = ['leadDays', 'coverDays', 'safetyDays'] as const;

export function ReorderSettingsDialog({ settings, onClose, onSaved }: ReorderSettingsDialogProps) {
  const { t } = useLanguage();
  const say = useSaid();
  const { saveReorderSettings } = useShop().calls.reports;
  const [desk, { form, saving, problem }] = useDesk(() => createReorderSettingsDesk(saveReorderSettings, settings));
  return (
    <Dialog
      open
      width="small"
      title={reorderText(t, 'settingsTitle')}
      busy={saving}
      onClose={onClose}
      onSubmit={() => void desk.save(onSaved)}
      footer={
        <>
          <Button kind="text" disabled={saving} onClick={onClose}>
            {reorderText(t, 'cancel')}
          </Button>
          <Button type="submit" kind="next" busy={saving}>
            {reorderText(t, 'save')}
          </Button>
        </>
      }
    >
      {problem !== null && <ErrorAlert>{say(problem)}</ErrorAlert>}
      {FIELDS.map((name) => (
        <Field key={name} label={reorderText(t, name)}>
          <NumberInput
            kind="count"
            value={form[name]}
            {...REORDER_LIMITS[name]}
            onChange={(days) => desk.type({ [name]: days })}
          />
        </Field>
      ))}
      <Field label={reorderText(t, 'windowDays')}>
        <Select
          options={REORDER_WINDOWS.map((n) => ({ value: String(n), text: reorderText(t, 'windowOption', { n }) }))}
          value={form.windowDays}
          onChange={(windowDays) => desk.type({ windowDays })}
        />
      </Field>
    </Dialog>
  );
}
