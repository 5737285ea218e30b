import { SendHorizontal } from 'lucide-react';
import { type FormEvent, type RefObject, useState } from 'react';
import { classNames } from '../../../kit/base/classNames.ts';
import { Button } from '../../../kit/buttons/Button.tsx';
import { TextInput } from '../../../kit/fields/TextInput.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ASSISTANT_TEXT_MAX, clampQuestion } from '../rules/askRequest.ts';

export interface QuestionFormProps {
  readonly field: RefObject<HTMLInputElement | null>;
  readonly isBusy: boolean;
  readonly onAsk: (words: string) => void;
}

const COUNTED_FROM = 151; // in characters; shorter texts are not near the limit, so no counter is shown

export function QuestionForm({ field, isBusy, onAsk }: QuestionFormProps) {
  const { t } = useLanguage();
  const [words, setWords] = useState('');
  const question = clampQuestion(words);
  const send = (event: FormEvent) => {
    event.preventDefault();
    field.current?.focus(); // the button is about to be disabled, and would lose the focus
    if (isBusy || question === '') return;
    setWords('');
    onAsk(question);
  };
  return (
    <form noValidate onSubmit={send}>
      <TextInput
        ref={field}
        size="till"
        dir="auto"
        value={words}
        onChange={setWords}
        maxLength={ASSISTANT_TEXT_MAX}
        aria-label={t('assistant.placeholderNoMic')}
        placeholder={t('assistant.placeholderNoMic')}
        after={
          words.length >= COUNTED_FROM && (
            <small className={classNames('num', words.length >= ASSISTANT_TEXT_MAX && 'full')}>
              {t('assistant.tooLongCount', { n: words.length })}
            </small>
          )
        }
      />
      <Button
        kind="next"
        type="submit"
        disabled={isBusy || question === ''}
        aria-label={t('assistant.send')}
        title={t('assistant.send')}
      >
        <SendHorizontal />
      </Button>
    </form>
  );
}
