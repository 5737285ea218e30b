import { useState } from 'react';
import { OfficeFrame } from '../../frame/office/OfficeFrame.tsx';
import { LongForm } from '../../frame/pages/LongForm.tsx';
import { Sheet } from '../../frame/pages/Sheet.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { SettingsRow } from '../../kit/choices/SettingsRow.tsx';
import { ToggleSwitch } from '../../kit/choices/ToggleSwitch.tsx';
import { Field } from '../../kit/fields/Field.tsx';
import { MoneyInput } from '../../kit/fields/MoneyInput.tsx';
import { NumberInput } from '../../kit/fields/NumberInput.tsx';
import { TextInput } from '../../kit/fields/TextInput.tsx';
import type { SampleProps } from './sample.tsx';

export function FormSample({ t, office }: SampleProps) {
  const [typed, setTyped] = useState<Readonly<Record<string, string>>>({
    name: t.rice,
    price: '640.00',
    cost: '512.50',
    stock: '48',
  });
  const [on, setOn] = useState<readonly string[]>(['track']);
  const field = (id: string) => ({ value: typed[id] ?? '', onChange: (text: string) => setTyped({ ...typed, [id]: text }) });
  const toggle = (id: string) => (now: boolean) => setOn(now ? [...on, id] : on.filter((other) => other !== id));
  return (
    <OfficeFrame
      {...office}
      title={t.rice}
      back={{ text: t.back, onBack: () => {} }}
      actions={
        <>
          <Button kind="outline" size="form">
            {t.cancel}
          </Button>
          <Button kind="next" size="form">
            {t.save}
          </Button>
        </>
      }
    >
      <LongForm
        rest={
          <Sheet title={t.stock} flush>
            {[
              { id: 'track', label: t.track, help: t.trackHelp },
              { id: 'online', label: t.sellOnline, help: t.sellOnlineHelp },
              { id: 'weight', label: t.byWeight, help: t.byWeightHelp },
            ].map(({ id, label, help }) => (
              <SettingsRow key={id} label={label} helpText={help}>
                <ToggleSwitch checked={on.includes(id)} onChange={toggle(id)} />
              </SettingsRow>
            ))}
          </Sheet>
        }
      >
        <Sheet title={t.basics}>
          <Field label={t.name} must>
            <TextInput {...field('name')} />
          </Field>
          <div className="f2">
            <Field label={t.price} must>
              <MoneyInput currency="₹" {...field('price')} />
            </Field>
            <Field label={t.cost}>
              <MoneyInput currency="₹" {...field('cost')} />
            </Field>
          </div>
          <div className="f2">
            <Field label={t.barcode}>
              <TextInput {...field('barcode')} />
            </Field>
            <Field label={t.category}>
              <TextInput {...field('category')} />
            </Field>
          </div>
        </Sheet>
        <Sheet title={t.stock}>
          <div className="f2">
            <Field label={t.stock}>
              <NumberInput kind="stock" {...field('stock')} />
            </Field>
            <Field label={t.reorder}>
              <NumberInput kind="stock" {...field('reorder')} />
            </Field>
          </div>
        </Sheet>
      </LongForm>
    </OfficeFrame>
  );
}
