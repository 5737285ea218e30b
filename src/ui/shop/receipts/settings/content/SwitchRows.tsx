import { SettingsRow } from '../../../../kit/choices/SettingsRow.tsx';
import { ToggleSwitch } from '../../../../kit/choices/ToggleSwitch.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { ReceiptSettingsDesk, ReceiptSettingsView } from './receiptSettingsDesk.ts';
import { RECEIPT_SWITCHES, type SwitchCard, switchesOn } from './receiptSwitches.ts';

export interface SwitchRowsProps {
  readonly card: SwitchCard;
  readonly desk: Pick<ReceiptSettingsDesk, 'set'>;
  readonly settings: ReceiptSettingsView['settings'];
}

export function SwitchRows({ card, desk, settings }: SwitchRowsProps) {
  const { t } = useLanguage();
  return switchesOn(card).map((name) => (
    <SettingsRow key={name} label={t(RECEIPT_SWITCHES[name].label)} helpText={t(RECEIPT_SWITCHES[name].help)}>
      <ToggleSwitch checked={settings[name]} onChange={(on) => void desk.set({ [name]: on })} />
    </SettingsRow>
  ));
}
