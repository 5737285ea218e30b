import { Check, CircleAlert, Clock } from 'lucide-react';
import { type ReactElement, type RefObject, useRef } from 'react';
import { Button } from '../../../kit/buttons/Button.tsx';
import { EmptyState } from '../../../kit/empty/EmptyState.tsx';
import { Drawer } from '../../../kit/over/Drawer.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { withoutSign } from '../../../locales/withoutSign.ts';
import type { Questions } from '../desk/assistantDesk.ts';
import type { Question, QuestionCatalogue } from '../rules/questionCatalogue.ts';
import { useAskButton } from './useAskButton.tsx';

export interface QuestionSheetProps {
  readonly open: boolean;
  readonly title: string;
  readonly questions: Questions;
  readonly localWords: (words: string) => string;
  readonly isBusy: boolean;
  readonly onClose: () => void;
  readonly onRetry: () => void;
  readonly onAsk: (question: Question) => void;
}

/** All prepared questions, in a sheet over the panel. */
export function QuestionSheet({ open, title, questions, localWords, isBusy, onClose, onRetry, onAsk }: QuestionSheetProps) {
  const { t } = useLanguage();
  const first = useRef<HTMLButtonElement>(null);
  const catalogue = questions.state === 'ready' ? questions.catalogue : null;
  const counts = catalogue && [
    t('assistant.countLine', { ready: catalogue.readyCount, soon: catalogue.soonCount }),
    ...(catalogue.packName ? [catalogue.packName] : []),
  ];
  return (
    <Drawer
      open={open}
      onClose={onClose}
      className="ask-list"
      initialFocus={first}
      title={
        <>
          {title}
          {counts && <small>{counts.join(' · ')}</small>}
        </>
      }
    >
      {questions.state === 'loading' && <p role="status">{t('assistant.loadingQuestions')}</p>}
      {questions.state === 'failed' && (
        <EmptyState compact icon={<CircleAlert />} title={t('assistant.questionsFailed')}>
          <Button kind="outline" size="form" onClick={onRetry}>
            {t('assistant.retry')}
          </Button>
        </EmptyState>
      )}
      {catalogue && <Groups {...{ catalogue, first, localWords, isBusy, onAsk }} />}
    </Drawer>
  );
}

interface GroupsProps extends Pick<QuestionSheetProps, 'localWords' | 'isBusy' | 'onAsk'> {
  readonly catalogue: QuestionCatalogue;
  readonly first: RefObject<HTMLButtonElement | null>;
}

function Groups({ catalogue: { groups, soon }, first, localWords, isBusy, onAsk }: GroupsProps) {
  const { t } = useLanguage();
  const askButton = useAskButton(isBusy);
  const list = (name: string, title: string, questions: readonly Question[], sign: ReactElement) => (
    <section key={name}>
      <h3>
        {title} · {questions.length}
      </h3>
      {questions.map((question) => (
        <button
          key={question.id}
          ref={question.id === groups[0]?.questions[0]?.id ? first : null}
          type="button"
          {...askButton('opt')}
          onClick={() => isBusy || onAsk(question)}
        >
          <span className="grow" dir="auto">
            {question.text}
          </span>
          {sign}
        </button>
      ))}
    </section>
  );
  return (
    <>
      {groups.map(({ group, title, questions }) =>
        list(
          group,
          title,
          questions.map(({ id, text }) => ({ id, text: localWords(text) })),
          <Check className="ready" />,
        ),
      )}
      {soon.questions.length > 0 &&
        list('soon', withoutSign(soon.title || t('assistant.comingSoon')), soon.questions, <Clock className="soon" />)}
    </>
  );
}
