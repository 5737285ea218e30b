import { PAPER_SIZES, RECEIPT_TEMPLATES } from '../../../../base/receipt/receiptForms.ts';
import { MAX_EXTRA_END_LINES } from '../../../../base/settings/displayPreferences.ts';
import { Sheet } from '../../../../frame/pages/Sheet.tsx';
import { SegmentedChoice } from '../../../../kit/buttons/SegmentedChoice.tsx';
import { PictureChoice } from '../../../../kit/choices/PictureChoice.tsx';
import { Select } from '../../../../kit/choices/Select.tsx';
import { SettingsRow } from '../../../../kit/choices/SettingsRow.tsx';
import { ToggleSwitch } from '../../../../kit/choices/ToggleSwitch.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { PrintersDesk, PrintersView } from './printersDesk.ts';
import { TemplatePicture } from './TemplatePicture.tsx';

export interface CounterPrintingCardProps {
  readonly desk: Pick<PrintersDesk, 'set'>;
  readonly view: Pick<PrintersView, 'settings' | 'endLines'>;
}

const MOST_COPIES = 5;

const numbers = (from: number, to: number) =>
  Array.from({ length: to - from + 1 }, (_, at) => ({ value: String(from + at), text: String(from + at) }));

/** These settings are stored on this computer: each till has its own. */
export function CounterPrintingCard({ desk, view: { settings, endLines } }: CounterPrintingCardProps) {
  const { t } = useLanguage();
  return (
    <Sheet title={t('settingsScreens.thisDeviceTitle')} note={t('settingsScreens.thisDeviceHelp')} flush>
      <SettingsRow label={t('receipt.receiptTemplate')}>
        <PictureChoice
          options={RECEIPT_TEMPLATES.map(({ id, labelKey }) => ({
            value: id,
            text: t(labelKey),
            picture: <TemplatePicture id={id} />,
          }))}
          value={settings.templateId}
          onChange={(templateId) => desk.set({ templateId })}
        />
      </SettingsRow>
      <SettingsRow label={t('receipt.receiptWidth')}>
        <SegmentedChoice
          label={t('receipt.receiptWidth')}
          options={PAPER_SIZES.map(({ key }) => ({ value: key, text: key }))}
          value={settings.receiptWidth}
          onChange={(receiptWidth) => desk.set({ receiptWidth })}
        />
      </SettingsRow>
      <SettingsRow label={t('receipt.autoPrintNewSale')}>
        <ToggleSwitch checked={settings.autoPrint} onChange={(autoPrint) => desk.set({ autoPrint })} />
      </SettingsRow>
      <SettingsRow label={t('receipt.autoShiftClose')}>
        <ToggleSwitch
          checked={settings.autoPrintShiftClose}
          onChange={(autoPrintShiftClose) => desk.set({ autoPrintShiftClose })}
        />
      </SettingsRow>
      <SettingsRow label={t('receipt.numberOfCopies')}>
        <Select
          options={numbers(1, MOST_COPIES)}
          value={String(settings.numberOfCopies)}
          onChange={(copies) => desk.set({ numberOfCopies: Number(copies) })}
        />
      </SettingsRow>
      <SettingsRow label={t('settingsScreens.printerEndLines')} helpText={t('settingsScreens.printerEndLinesHelp')}>
        <Select
          options={numbers(0, MAX_EXTRA_END_LINES)}
          value={String(endLines)}
          onChange={(lines) => desk.set({ endLines: Number(lines) })}
        />
      </SettingsRow>
    </Sheet>
  );
}
