import { useState } from 'react';
import { Field } from '../kit/fields/Field.tsx';
import { Keypad } from '../kit/fields/Keypad.tsx';
import { MoneyInput, type MoneyInputProps } from '../kit/fields/MoneyInput.tsx';
import { NumberInput, type NumberInputProps } from '../kit/fields/NumberInput.tsx';
import { OtpInput } from '../kit/fields/OtpInput.tsx';
import { PasswordInput } from '../kit/fields/PasswordInput.tsx';
import { QuantityInput } from '../kit/fields/QuantityInput.tsx';
import { SearchInput } from '../kit/fields/SearchInput.tsx';
import { TextArea } from '../kit/fields/TextArea.tsx';
import { TextInput, type TextInputProps } from '../kit/fields/TextInput.tsx';
import { type CodeBoxes, emptyBoxes } from '../kit/fields/typing/codeBoxes.ts';
import { type KeypadKey, type KeypadRules, keyedText } from '../kit/fields/typing/keypadText.ts';
import { Example } from './Example.tsx';
import type { SectionProps } from './samples.ts';
import { fieldsTexts } from './texts/fieldsTexts.ts';

const W = 232;
type Started<Props> = Omit<Props, 'value' | 'onChange'> & { readonly start?: string };

const Text = ({ start = '', ...rest }: Started<TextInputProps>) => {
  const [value, setValue] = useState(start);
  return <TextInput size="till" {...rest} value={value} onChange={setValue} />;
};
const Count = ({ start = '', ...rest }: Started<NumberInputProps>) => {
  const [value, setValue] = useState(start);
  return <NumberInput size="till" {...rest} value={value} onChange={setValue} />;
};
const Money = ({ start = '', ...rest }: Started<MoneyInputProps>) => {
  const [value, setValue] = useState(start);
  return <MoneyInput size="till" {...rest} value={value} onChange={setValue} />;
};
const grouped = (amount: string, locale: string, decimals: number) =>
  amount && Number(amount).toLocaleString(locale, { minimumFractionDigits: decimals });

export function FieldsSection({ texts }: SectionProps) {
  const t = texts(fieldsTexts);
  const [password, setPassword] = useState('mango-42');
  const [search, setSearch] = useState('oat');
  const [price, setPrice] = useState('1234567.89');
  const [pieces, setPieces] = useState(2);
  const [grams, setGrams] = useState(1250);
  const [note, setNote] = useState(t.note);
  const [code, setCode] = useState<CodeBoxes>(['4', '0', '', '']);
  const [wrongCode, setWrongCode] = useState<CodeBoxes>(['4', '0', '7', '1']);

  return (
    <>
      <Example name="Field" kind="TextInput" width={W}>
        <Field label={t.name} must help="">
          <Text placeholder={t.example} />
        </Field>
      </Example>
      <Example name="Field" kind="with value" width={W}>
        <Field label={`${t.name} *`} help="">
          <Text start={t.person} />
        </Field>
      </Example>
      <Example name="Field" kind="error" width={W}>
        <Field label={t.email} error={t.emailWrong}>
          <Text type="email" start="meera@" />
        </Field>
      </Example>
      <Example name="Field" kind="error told above the form" width={W}>
        <Field label={t.email} error help="">
          <Text type="email" start="meera@" />
        </Field>
      </Example>
      <Example name="Field" kind="doubt" width={W}>
        <Field label={t.barcode} doubt={t.barcodeDoubt}>
          <Text inputMode="numeric" start="8901234567894" />
        </Field>
      </Example>
      <Example name="Field" kind="disabled" width={W}>
        <Field label={t.country} help={t.countryNote}>
          <Text disabled start={t.india} />
        </Field>
      </Example>
      <Example name="Field" kind="read only" width={W}>
        <Field label={t.businessType} help="">
          <Text readOnly start={t.grocery} />
        </Field>
      </Example>
      <Example name="PasswordInput" width={W}>
        <form>
          <input hidden readOnly autoComplete="username" value="meera" />
          <Field label={t.password} help="">
            <PasswordInput size="till" value={password} onChange={setPassword} showLabel={t.show} />
          </Field>
        </form>
      </Example>
      <Example name="SearchInput" width={W}>
        <SearchInput
          size="till"
          label={t.search}
          placeholder={t.search}
          value={search}
          onChange={setSearch}
          clearLabel={t.clear}
          shortcut="F2"
        />
      </Example>
      <Example name="MoneyInput" width={W}>
        <Field label={t.price} help="">
          <MoneyInput
            size="till"
            currency="₹"
            value={price}
            onChange={setPrice}
            written={grouped(price, 'en-IN', 2)}
            step={0.01}
            min={0}
          />
        </Field>
      </Example>
      <Example name="MoneyInput" kind="narrow" width={168}>
        <Field label={t.price} help="">
          <Money currency="KWD" start="1234567.146" written="1,234,567.146" />
        </Field>
      </Example>
      <Example name="MoneyInput" kind="error" width={W}>
        <Field label={t.balance} error={t.amountWrong}>
          <Money currency="₹" start="10.123" />
        </Field>
      </Example>
      <Example name="NumberInput" kind="with unit" width={W}>
        <Field label={t.discount} help="">
          <Count kind="measure" start="10" unit="%" min={0} max={100} />
        </Field>
      </Example>
      <Example name="NumberInput" kind="whole" width={W}>
        <Field label={t.days} help="">
          <Count kind="count" start="14" min={0} max={90} />
        </Field>
      </Example>
      <Example name="QuantityInput" width={W}>
        <Field label={t.quantity} help="">
          <QuantityInput
            quantity={String(pieces)}
            lessLabel={t.less}
            moreLabel={t.more}
            onLess={pieces > 1 ? () => setPieces(pieces - 1) : undefined}
            onMore={() => setPieces(pieces + 1)}
            onType={() => setPieces(12)}
          />
        </Field>
      </Example>
      <Example name="QuantityInput" kind="by weight" width={W}>
        <Field label={t.weight} help="">
          <QuantityInput
            quantity={(grams / 1000).toFixed(3)}
            unit="kg"
            lessLabel={t.less}
            moreLabel={t.more}
            onLess={grams > 1250 ? () => setGrams(grams - 1000) : undefined}
            onMore={() => setGrams(grams + 1000)}
            onType={() => setGrams(500)}
          />
        </Field>
      </Example>
      <Example name="QuantityInput" kind="in a line">
        <QuantityInput
          small
          label={t.quantity}
          quantity={String(pieces)}
          lessLabel={t.less}
          moreLabel={t.more}
          onLess={pieces > 1 ? () => setPieces(pieces - 1) : undefined}
          onMore={() => setPieces(pieces + 1)}
        />
      </Example>
      <Example name="OtpInput" width={W}>
        <Field label={t.code} help={t.codeLeft}>
          <OtpInput label={t.code} boxes={code} onChange={setCode} onComplete={() => setCode(emptyBoxes(4))} />
        </Field>
      </Example>
      <Example name="OtpInput" kind="error" width={W}>
        <Field label={t.code} error={t.codeWrong}>
          <OtpInput label={t.code} boxes={wrongCode} onChange={setWrongCode} />
        </Field>
      </Example>
      <Example name="TextArea" width={W}>
        <Field label={t.notes} help="">
          <TextArea value={note} onChange={setNote} />
        </Field>
      </Example>
      <Example name="TextInput" kind="three heights" width={W}>
        <Text aria-label={t.till} start={t.till} />
        <Text aria-label={t.form} size="form" start={t.form} />
        <Text aria-label={t.row} size="row" start={t.row} />
      </Example>
      <Example name="Keypad" kind="weight" width={270}>
        <Typed start="1.250" unit="kg" rules={{ decimals: 3, digits: 7 }} backLabel={t.deleteDigit} />
      </Example>
      <Example name="Keypad" kind="amount" width={270}>
        <Typed start="1234567.146" before="KWD" rules={{ decimals: 3 }} backLabel={t.deleteDigit} />
      </Example>
      <Example name="Keypad" kind="grams" width={270}>
        <Typed
          start="250"
          unit="g"
          corner="clear"
          rules={{ decimals: 0, digits: 7 }}
          backLabel={t.deleteDigit}
          clearLabel={t.clear}
        />
      </Example>
      <Example name="Keypad" kind="PIN" width={270}>
        <Keypad onKey={() => {}} backLabel={t.deleteDigit} empty />
      </Example>
    </>
  );
}

interface TypedProps {
  readonly start: string;
  readonly before?: string;
  readonly unit?: string;
  readonly corner?: '.' | 'clear';
  readonly rules: KeypadRules;
  readonly backLabel: string;
  readonly clearLabel?: string;
}

function Typed({ start, before, unit, corner = '.', rules, ...labels }: TypedProps) {
  const [text, setText] = useState(start);
  const press = (key: KeypadKey) => setText(keyedText(text, key, rules));
  return <Keypad {...labels} corner={corner} shown={{ text: text || '0', before, unit }} empty={text === ''} onKey={press} />;
}
