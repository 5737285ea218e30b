import { Banknote, Download, Keyboard, Pencil, Printer, RefreshCw } from 'lucide-react';
import { useState } from 'react';
import { Button } from '../kit/buttons/Button.tsx';
import { CloseButton } from '../kit/buttons/CloseButton.tsx';
import { IconButton } from '../kit/buttons/IconButton.tsx';
import { KeyHint } from '../kit/buttons/KeyHint.tsx';
import { SegmentedChoice } from '../kit/buttons/SegmentedChoice.tsx';
import { Example, State } from './Example.tsx';
import type { SectionProps } from './samples.ts';
import { keysTexts } from './texts/keysTexts.ts';

export function ButtonsSection({ texts }: SectionProps) {
  const t = texts(keysTexts);
  return (
    <>
      <Example name="Button" kind="next">
        <State name="At rest">
          <Button kind="next" shortcut="F8">
            {t.save}
          </Button>
        </State>
        <State name="Busy">
          <Button kind="next" shortcut="F8" busy busyText={t.saving}>
            {t.save}
          </Button>
        </State>
        <State name="Off">
          <Button kind="next" disabled>
            {t.save}
          </Button>
        </State>
        <State name="Press it">
          <SlowButton text={t.save} busyText={t.saving} />
        </State>
      </Example>
      <Example name="Button">
        <State name="At rest">
          <Button shortcut="F1">
            <Banknote />
            {t.cash}
          </Button>
        </State>
        <State name="On">
          <Button shortcut="F1" on>
            <Banknote />
            {t.cash}
          </Button>
        </State>
        <State name="Busy">
          <Button busy busyText={t.printing}>
            {t.print}
          </Button>
        </State>
        <State name="Off">
          <Button disabled>
            <Banknote />
            {t.cash}
          </Button>
        </State>
      </Example>
      <Example name="Button" kind="danger">
        <Button danger>{t.discard}</Button>
        <Button danger disabled>
          {t.discard}
        </Button>
      </Example>
      <Example name="Button" kind="outline">
        <Button kind="outline">{t.cancel}</Button>
        <Button kind="outline">
          <Download />
          {t.export}
        </Button>
        <Button kind="outline" danger>
          {t.discard}
        </Button>
        <Button kind="outline" disabled>
          {t.cancel}
        </Button>
      </Example>
      <Example name="Button" kind="text">
        <Button kind="text">
          <RefreshCw />
          {t.sync}
        </Button>
        <Button kind="text" shortcut="F9">
          <Keyboard />
          {t.help}
        </Button>
        <Button kind="text" disabled>
          <RefreshCw />
          {t.sync}
        </Button>
      </Example>
      <Example name="Button" kind="link">
        <Button kind="link">{t.changeNumber}</Button>
      </Example>
      <Example name="IconButton">
        <IconButton label={t.edit} shortcut="F2">
          <Pencil />
        </IconButton>
        <IconButton label={t.print} kind="outline">
          <Printer />
        </IconButton>
        <CloseButton />
      </Example>
      <Example name="Sizes" kind="60 · 48 · 40 · 32">
        <Button kind="next" size="big" shortcut="F7">
          {t.payment}
        </Button>
        <Button>{t.payment}</Button>
        <Button size="form">{t.payment}</Button>
        <Button size="row">{t.payment}</Button>
      </Example>
      <Example name="KeyHint">
        <KeyHint keys="F7" />
        <KeyHint keys="CTRL+S" />
        <KeyHint keys="DEL" />
      </Example>
      <Example name="SegmentedChoice">
        <Choice label={t.orders} all={[t.all, t.sales, t.refund]} />
        <Choice label={t.discount} all={[t.percent, t.fixed]} tall />
      </Example>
    </>
  );
}

const SAVING_MS = 3_000;

function SlowButton({ text, busyText }: { readonly text: string; readonly busyText: string }) {
  const [busy, setBusy] = useState(false);
  const save = () => {
    setBusy(true);
    setTimeout(() => setBusy(false), SAVING_MS);
  };
  return (
    <Button busy={busy} busyText={busyText} onClick={save}>
      {text}
    </Button>
  );
}

function Choice({
  label,
  all,
  tall = false,
}: {
  readonly label: string;
  readonly all: readonly string[];
  readonly tall?: boolean;
}) {
  const [value, setValue] = useState(all[0] ?? '');
  return (
    <SegmentedChoice
      label={label}
      value={value}
      onChange={setValue}
      options={all.map((text) => ({ value: text, text }))}
      tall={tall}
    />
  );
}
