import type { FormEvent, KeyboardEvent } from 'react';
import { CALLBACK_BEST_TIMES } from '../../base/api/support.ts';
import { useShop } from '../../base/ShopProvider.tsx';
import { useDesk } from '../../base/useDesk.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { Select } from '../../kit/choices/Select.tsx';
import { Field } from '../../kit/fields/Field.tsx';
import { TextArea } from '../../kit/fields/TextArea.tsx';
import { TextInput } from '../../kit/fields/TextInput.tsx';
import { ErrorAlert } from '../../kit/says/ErrorAlert.tsx';
import { supportText } from '../../locales/features/support.ts';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { CALLBACK_NAME_MAX, CALLBACK_NOTE_MAX, CALLBACK_TOPICS, type SupportKey } from './callBack.ts';
import { type CallBackFormDeps, createCallBackFormDesk } from './callBackFormDesk.ts';

export interface CallBackFormProps extends Pick<CallBackFormDeps, 'onSent' | 'onRefused'> {
  /** The user's name and number, as far as they are known. */
  readonly name: string;
  readonly phone: string;
  readonly onCancel: () => void;
}

const PHONE_MAX = 20; // in characters, including spaces and signs between the digits

export function CallBackForm({ onCancel, ...given }: CallBackFormProps) {
  const { t } = useLanguage();
  const { calls, log } = useShop();
  const [desk, { form, problems, isSending, refusal }] = useDesk(() =>
    createCallBackFormDesk({ ...given, sendCallBackRequest: calls.support.sendCallBackRequest, log }),
  );
  const say = (key: SupportKey) => supportText(t, key);
  const errorOf = (field: keyof typeof problems) => problems[field] && say(problems[field]);
  const send = (event: FormEvent) => {
    event.preventDefault();
    void desk.send();
  };
  const byEscape = ({ key, target, currentTarget }: KeyboardEvent) => {
    const isHere = target instanceof Node && currentTarget.contains(target); // not in a list that hangs on a field
    if (key === 'Escape' && isHere && !isSending) onCancel();
  };
  return (
    <form className="call-back" onSubmit={send} onKeyDown={byEscape} noValidate aria-label={say('callBackTitle')}>
      {refusal && (
        <div className="all">
          <ErrorAlert>{refusal.words || say(refusal.key)}</ErrorAlert>
        </div>
      )}
      <Field label={say('form.name')} error={errorOf('name')}>
        <TextInput
          autoFocus
          dir="auto"
          maxLength={CALLBACK_NAME_MAX}
          value={form.name}
          onChange={(name) => desk.type({ name })}
        />
      </Field>
      <Field label={say('form.phone')} error={errorOf('phone')}>
        <TextInput type="tel" dir="ltr" maxLength={PHONE_MAX} value={form.phone} onChange={(phone) => desk.type({ phone })} />
      </Field>
      <Field label={say('form.bestTime')}>
        <Select
          value={form.bestTime}
          onChange={(bestTime) => desk.type({ bestTime })}
          options={CALLBACK_BEST_TIMES.map((value) => ({ value, text: say(`timeChoice.${value}`) }))}
        />
      </Field>
      <Field label={say('form.topic')}>
        <Select
          value={form.topic}
          onChange={(topic) => desk.type({ topic })}
          options={CALLBACK_TOPICS.map((value) => ({ value, text: say(`topic.${value}`) }))}
        />
      </Field>
      <Field label={say('form.note')} error={errorOf('note')} className="all">
        <TextArea dir="auto" rows={3} maxLength={CALLBACK_NOTE_MAX} value={form.note} onChange={(note) => desk.type({ note })} />
      </Field>
      <footer className="all">
        <Button kind="outline" size="form" disabled={isSending} onClick={onCancel}>
          {say('form.cancel')}
        </Button>
        <Button kind="next" size="form" type="submit" busy={isSending} busyText={say('form.sending')}>
          {say('form.send')}
        </Button>
      </footer>
    </form>
  );
}
