import type { WhatsAppSetting, WhatsAppSettingState } from '../../../base/api/whatsApp.ts';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { Select } from '../../../kit/choices/Select.tsx';
import { SettingsRow } from '../../../kit/choices/SettingsRow.tsx';
import { ToggleSwitch } from '../../../kit/choices/ToggleSwitch.tsx';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';

export interface SendingCardProps {
  readonly settings: WhatsAppSettingState;
  readonly onChange: (part: Partial<WhatsAppSetting>) => void;
}

const REMINDER_DAY_CHOICES = Array.from({ length: 30 }, (_, at) => at + 1);

/** The switches for messages that are sent automatically. */
export function SendingCard({ settings: { setting, canEdit, isConfigured }, onChange }: SendingCardProps) {
  const { t } = useLanguage();
  const { enabled, billReceipt, dueReminder, dueReminderDays } = setting;
  return (
    <Sheet title={t('subscription.waSettingsTitle')} note={!canEdit && t('subscription.waSettingReadOnly')} flush>
      {!isConfigured && (
        <div className="in">
          <ErrorAlert kind="warning">{t('subscription.waSettingNotConnected')}</ErrorAlert>
        </div>
      )}
      <SettingsRow label={t('subscription.waSettingEnabled')}>
        <ToggleSwitch checked={enabled} disabled={!canEdit} onChange={(on) => onChange({ enabled: on })} />
      </SettingsRow>
      {enabled && (
        <>
          <SettingsRow label={t('subscription.waSettingBillReceipt')}>
            <ToggleSwitch checked={billReceipt} disabled={!canEdit} onChange={(on) => onChange({ billReceipt: on })} />
          </SettingsRow>
          <SettingsRow
            label={t('subscription.waSettingDueReminder')}
            beside={
              dueReminder && (
                <Select
                  label={t('subscription.waSettingDueReminder')}
                  disabled={!canEdit}
                  value={String(dueReminderDays)}
                  onChange={(days) => onChange({ dueReminderDays: Number(days) })}
                  options={REMINDER_DAY_CHOICES.map((days) => ({
                    value: String(days),
                    text: t('subscription.waSettingEveryDays', { days }),
                  }))}
                />
              )
            }
          >
            <ToggleSwitch checked={dueReminder} disabled={!canEdit} onChange={(on) => onChange({ dueReminder: on })} />
          </SettingsRow>
        </>
      )}
    </Sheet>
  );
}
