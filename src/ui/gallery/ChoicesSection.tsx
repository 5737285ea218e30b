import { Banknote, CreditCard, ImageUp, LayoutGrid, List, Smartphone, Wallet } from 'lucide-react';
import { useState } from 'react';
import { Button } from '../kit/buttons/Button.tsx';
import { Checkbox } from '../kit/choices/Checkbox.tsx';
import { ColourSwatches } from '../kit/choices/ColourSwatches.tsx';
import { type Almanac, AlmanacContext } from '../kit/choices/calendar/almanac.tsx';
import { DatePicker } from '../kit/choices/DatePicker.tsx';
import { DateRange, type Span } from '../kit/choices/DateRange.tsx';
import { FileButton } from '../kit/choices/FileButton.tsx';
import { PhoneCodeSelect } from '../kit/choices/PhoneCodeSelect.tsx';
import { PhoneInput } from '../kit/choices/PhoneInput.tsx';
import { PictureChoice } from '../kit/choices/PictureChoice.tsx';
import { checkImageFile, compressImage, type SmallImage } from '../kit/choices/pictures/browser/imageFile.ts';
import { IMAGE_ACCEPT } from '../kit/choices/pictures/imageRules.ts';
import { RadioCards } from '../kit/choices/RadioCards.tsx';
import { SearchableSelect } from '../kit/choices/SearchableSelect.tsx';
import { Select } from '../kit/choices/Select.tsx';
import { SettingsRow } from '../kit/choices/SettingsRow.tsx';
import { Slider } from '../kit/choices/Slider.tsx';
import { ToggleSwitch } from '../kit/choices/ToggleSwitch.tsx';
import { Field } from '../kit/fields/Field.tsx';
import { Dialog } from '../kit/over/Dialog.tsx';
import { Example } from './Example.tsx';
import type { SectionProps } from './samples.ts';
import { choicesTexts } from './texts/choicesTexts.ts';

const W = 232;
const TODAY = '2026-12-30';
const MONTHS = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];
const COLOURS = ['#0abf53', '#2196f3', '#ff9800', '#f44336', '#9c27b0', '#00bcd4', '#ff5722', '#607d8b'];
const CUSTOMERS = Array.from({ length: 10_000 }, (_, at) => ({
  value: String(at),
  label: `Meera Nair ${at}`,
  keywords: `98450${at}`,
}));

export function ChoicesSection({ language, texts }: SectionProps) {
  const t = texts(choicesTexts);
  const [payment, setPayment] = useState('cash');
  const [category, setCategory] = useState('1');
  const [noCategory, setNoCategory] = useState('');
  const [customer, setCustomer] = useState('');
  const [code, setCode] = useState('91');
  const [mobile, setMobile] = useState('9845011276');
  const [wrongMobile, setWrongMobile] = useState('984');
  const [on, setOn] = useState(true);
  const [printing, setPrinting] = useState(false);
  const [credit, setCredit] = useState(true);
  const [gender, setGender] = useState('male');
  const [layout, setLayout] = useState('grid');
  const [percent, setPercent] = useState(40);
  const [colour, setColour] = useState('#2196f3');
  const [birthday, setBirthday] = useState('');
  const [paid, setPaid] = useState(TODAY);
  const [period, setPeriod] = useState<Span | null>({ from: '2026-12-24', to: TODAY });
  const [asking, setAsking] = useState(false);

  const almanac: Almanac = {
    language,
    today: TODAY,
    write: (day) => `${day.slice(8)}-${MONTHS[Number(day.slice(5, 7)) - 1]}-${day.slice(0, 4)}`,
  };
  const payments = [
    { value: 'cash', text: t.cash, icon: <Banknote /> },
    { value: 'upi', text: t.upi, icon: <Smartphone /> },
    { value: 'card', text: t.card, icon: <CreditCard /> },
    { value: 'wallet', text: t.wallet, icon: <Wallet />, disabled: true },
  ];
  const categories = {
    options: [
      { value: '1', label: t.dairy, color: '#2c86c7' },
      { value: '2', label: t.dal, color: '#b58a2a' },
      { value: '3', label: t.daily, color: '#7a5bb5' },
      { value: '4', label: t.bakery, color: '#c2574b' },
      { value: '5', label: t.spices, color: '#3f8f5a' },
    ],
    placeholder: t.selectCategory,
    clearLabel: t.selectCategory,
  };
  const codes = {
    codes: [
      { code: '91', country: t.india },
      { code: '971', country: t.uae },
      { code: '965', country: t.kuwait },
    ],
  };

  return (
    <AlmanacContext value={almanac}>
      <Example name="Select" width={W}>
        <Field label={t.paymentType} help="">
          <Select size="till" options={payments} value={payment} onChange={setPayment} />
        </Field>
      </Example>
      <Example name="Select" kind="disabled" width={W}>
        <Field label={t.paymentType} help="">
          <Select size="till" options={payments} value={payment} onChange={setPayment} disabled />
        </Field>
      </Example>
      <Example name="SearchableSelect" width={W}>
        <Field label={t.category} must help="">
          <SearchableSelect {...categories} size="till" value={category} onChange={setCategory} />
        </Field>
      </Example>
      <Example name="SearchableSelect" kind="error" width={W}>
        <Field label={t.category} must error={t.categoryMissing}>
          <SearchableSelect {...categories} size="till" value={noCategory} onChange={setNoCategory} />
        </Field>
      </Example>
      <Example name="SearchableSelect" kind="10,000 rows, nothing chosen" width={W}>
        <Field label={t.customer} help="">
          <SearchableSelect {...categories} options={CUSTOMERS} size="till" value={customer} onChange={setCustomer} />
        </Field>
      </Example>
      <Example name="PhoneInput" width={W}>
        <Field label={t.mobile} must help="">
          <PhoneInput
            {...codes}
            size="till"
            code={code}
            onCode={setCode}
            codeLabel={t.countryCode}
            longest={10}
            value={mobile}
            onChange={setMobile}
          />
        </Field>
      </Example>
      <Example name="PhoneInput" kind="error" width={W}>
        <Field label={t.mobile} must error={t.mobileWrong}>
          <PhoneInput
            {...codes}
            size="till"
            code="971"
            onCode={() => {}}
            codeLabel={t.countryCode}
            longest={15}
            value={wrongMobile}
            onChange={setWrongMobile}
          />
        </Field>
      </Example>
      <Example name="PhoneCodeSelect" width={W}>
        <Field label={t.country} help="">
          <PhoneCodeSelect {...codes} size="till" code={code} onCode={setCode} placeholder={t.country} />
        </Field>
      </Example>
      <Example name="DatePicker" width={W}>
        <Field label={t.paymentDate} must help="">
          <DatePicker size="till" value={paid} onChange={setPaid} placeholder={t.selectDate} max={TODAY} />
        </Field>
      </Example>
      <Example name="DatePicker" kind="in a bar" width={W}>
        <DatePicker label={t.paymentDate} value={paid} onChange={setPaid} placeholder={t.selectDate} max={TODAY} />
      </Example>
      <Example name="DatePicker" kind="clearable" width={W}>
        <Field label={t.birthday} help="">
          <DatePicker
            size="till"
            value={birthday}
            onChange={setBirthday}
            placeholder={t.selectDate}
            clearLabel={t.clear}
            max={TODAY}
          />
        </Field>
      </Example>
      <Example name="DateRange" width={280}>
        <Field label={t.period} help="">
          <DateRange
            value={period}
            onChange={setPeriod}
            placeholder={t.selectDate}
            max={TODAY}
            ready={[
              { text: t.today, from: TODAY, to: TODAY },
              { text: t.yesterday, from: '2026-12-29', to: '2026-12-29' },
              { text: t.last7, from: '2026-12-24', to: TODAY },
              { text: t.thisMonth, from: '2026-12-01', to: TODAY },
              { text: t.lastMonth, from: '2026-11-01', to: '2026-11-30' },
            ]}
          />
        </Field>
      </Example>
      <Example name="ToggleSwitch" kind="SettingsRow" width={320}>
        <SettingsRow label={t.whatsapp}>
          <ToggleSwitch checked={on} onChange={setOn} />
        </SettingsRow>
        <SettingsRow label={t.printByItself} helpText={t.printHelp} saved={printing && t.saved}>
          <ToggleSwitch checked={printing} onChange={setPrinting} />
        </SettingsRow>
        <SettingsRow label={t.loyalty}>
          <ToggleSwitch checked={false} onChange={() => {}} disabled />
        </SettingsRow>
      </Example>
      <Example name="Checkbox">
        <Checkbox checked={credit} onChange={setCredit}>
          {t.creditLimit}
        </Checkbox>
        <Checkbox checked={false} some onChange={() => {}}>
          {t.selectAll}
        </Checkbox>
        <Checkbox checked={printing} onChange={setPrinting} help={t.printHelp}>
          {t.printByItself}
        </Checkbox>
        <Checkbox checked={false} disabled onChange={() => {}}>
          {t.creditLimit}
        </Checkbox>
      </Example>
      <Example name="RadioCards" width={300}>
        <RadioCards
          label={t.layout}
          value={layout}
          onChange={setLayout}
          options={[
            { value: 'grid', text: t.grid, help: t.gridHelp },
            { value: 'list', text: t.list, help: t.listHelp },
          ]}
        />
      </Example>
      <Example name="RadioCards" kind="plain">
        <RadioCards
          plain
          label={t.gender}
          value={gender}
          onChange={setGender}
          options={[
            { value: 'male', text: t.male },
            { value: 'female', text: t.female },
          ]}
        />
      </Example>
      <Example name="PictureChoice" width={300}>
        <PictureChoice
          label={t.layout}
          value={layout}
          onChange={setLayout}
          options={[
            { value: 'grid', text: t.grid, picture: <LayoutGrid /> },
            { value: 'list', text: t.list, picture: <List /> },
          ]}
        />
      </Example>
      <Example name="Slider">
        <Slider label={t.creditLimit} min={0} max={100} step={10} value={percent} onChange={setPercent} text={`${percent}%`} />
      </Example>
      <Example name="ColourSwatches" width={200}>
        <ColourSwatches
          label={t.colour}
          value={colour}
          onChange={setColour}
          own={{
            name: t.ownColour,
            colour: COLOURS.includes(colour) ? null : colour,
            start: '#1f7a4d',
            onChange: setColour,
          }}
          colours={COLOURS.map((own, at) => ({ value: own, colour: own, name: `${t.colour} ${at + 1}` }))}
        />
      </Example>
      <Example name="FileButton" width={270}>
        <Field label={t.photo} help="">
          <PictureButton text={t.file} refused={t.noPicture} />
        </Field>
      </Example>
      <Example name="In a dialog">
        <Button onClick={() => setAsking(true)}>{t.paymentType}</Button>
        <Dialog open={asking} onClose={() => setAsking(false)} title={t.paymentType}>
          <Field label={t.paymentType}>
            <Select options={payments} value={payment} onChange={setPayment} />
          </Field>
          <Field label={t.category}>
            <SearchableSelect {...categories} value={category} onChange={setCategory} />
          </Field>
          <Field label={t.paymentDate}>
            <DatePicker value={paid} onChange={setPaid} placeholder={t.selectDate} max={TODAY} />
          </Field>
        </Dialog>
      </Example>
    </AlmanacContext>
  );
}

function PictureButton({ text, refused }: { readonly text: string; readonly refused: string }) {
  const [picture, setPicture] = useState<SmallImage | null>(null);
  const [answer, setAnswer] = useState(text);
  const take = async (file: File) => {
    const { ok } = await checkImageFile(file, 10 * 1024 * 1024);
    const small = ok ? await compressImage(file).catch(() => null) : null;
    setPicture(small);
    setAnswer(small ? `${file.name}: ${Math.ceil(small.bytes / 1024)} KB` : refused);
  };
  return (
    <FileButton
      accept={IMAGE_ACCEPT}
      icon={picture ? <img src={picture.dataUrl} alt="" height={32} /> : <ImageUp />}
      onFile={take}
    >
      {answer}
    </FileButton>
  );
}
