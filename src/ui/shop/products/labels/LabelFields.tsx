import { Select } from '../../../kit/choices/Select.tsx';
import { ToggleSwitch } from '../../../kit/choices/ToggleSwitch.tsx';
import { Field } from '../../../kit/fields/Field.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { LabelSettings } from './labelDesk.ts';
import { LABEL_PRESETS } from './labelPresets.ts';

export interface LabelFieldsProps {
  readonly settings: LabelSettings;
  readonly onChange: (settings: Partial<LabelSettings>) => void;
}

const BARCODE_SOURCES = [
  { value: 'skuCode', text: 'SKU' },
  { value: 'barCode', text: 'Barcode' },
] as const;
const BARCODE_FORMATS = [
  { value: 'CODE128', text: 'CODE128 (Alphanumeric)' },
  { value: 'EAN13', text: 'EAN-13 (13 digits)' },
  { value: 'UPC', text: 'UPC-A (12 digits)' },
  { value: 'EAN8', text: 'EAN-8 (8 digits)' },
] as const;

/** The settings of a label: its paper, and what is printed on it. */
export function LabelFields({ settings, onChange }: LabelFieldsProps) {
  const { t } = useLanguage();
  return (
    <>
      <Field label={t('labelprint.labelType')}>
        <Select
          options={LABEL_PRESETS.map(({ key, label }) => ({ value: key, text: label }))}
          value={settings.preset}
          onChange={(preset) => onChange({ preset })}
        />
      </Field>
      <Field label={t('labelprint.barcodeSource')}>
        <Select options={BARCODE_SOURCES} value={settings.source} onChange={(source) => onChange({ source })} />
      </Field>
      <Field label={t('labelprint.barcodeFormat')}>
        <Select options={BARCODE_FORMATS} value={settings.format} onChange={(format) => onChange({ format })} />
      </Field>
      <div className="labelSwitches">
        <Field label={t('labelprint.printName')}>
          <ToggleSwitch checked={settings.printName} onChange={(printName) => onChange({ printName })} />
        </Field>
        <Field label={t('labelprint.printPrice')}>
          <ToggleSwitch checked={settings.printPrice} onChange={(printPrice) => onChange({ printPrice })} />
        </Field>
      </div>
    </>
  );
}
