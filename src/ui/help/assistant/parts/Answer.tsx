// An answer of the server. Everything in it is rendered as text and never as HTML.

import { ChevronRight, Info, Lock, ThumbsDown, ThumbsUp, Volume2 } from 'lucide-react';
import { classNames } from '../../../kit/base/classNames.ts';
import { Button } from '../../../kit/buttons/Button.tsx';
import { IconButton } from '../../../kit/buttons/IconButton.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { MoneyFigure } from '../../../kit/data/MoneyFigure.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { textDirection } from '../../../locales/languages.ts';
import type { AnswerMessage, AssistantDesk } from '../desk/assistantDesk.ts';
import type { ReadAloud } from '../desk/readAloud.ts';
import type { AnswerView } from '../rules/answerView.ts';
import type { FeedbackState } from '../rules/feedback.ts';
import { isFigure } from '../rules/figure.ts';
import { baseLanguage } from '../rules/voiceLanguage.ts';
import { useAskButton } from './useAskButton.tsx';

export interface TalkProps {
  readonly desk: AssistantDesk;
  readonly aloud: ReadAloud;
  /** The id of the message that is being read aloud; null when none is. */
  readonly speaking: number | null;
  /** Replaces the server's word for a payment type by the one used in this country. */
  readonly localWords: (words: string) => string;
}

export interface AnswerProps extends TalkProps {
  readonly message: AnswerMessage;
  readonly time: string;
  readonly isBusy: boolean;
}

export function Answer({ desk, aloud, speaking, localWords, message, time, isBusy }: AnswerProps) {
  const { t, lang: ofScreens } = useLanguage();
  const { answer } = message;
  const { lang, answerId } = answer;
  const askButton = useAskButton(isBusy);
  const written = baseLanguage(lang) || ofScreens;
  const letters = lang ? { lang: written, dir: textDirection(written) } : { dir: 'auto' };
  const words = answer.textKey ? t(answer.textKey) : answer.text || t('assistant.networkError');
  const isSpeaking = speaking === message.id;
  const canHear = answer.canSpeak && aloud.canSpeak(written);
  return (
    <div className={classNames('bot', answer.layout !== 'message' && 'sum', isSpeaking && 'speaking')}>
      <div className="says" {...(!answer.textKey && letters)}>
        {answer.layout === 'answer' ? (
          <Figures answer={answer} words={words} title={localWords(answer.title)} />
        ) : (
          <p>
            {answer.lock && <Lock />}
            {words}
          </p>
        )}
        {answer.choices.map((choice) => (
          <button
            key={`${choice.label}|${choice.param}`}
            type="button"
            {...askButton('opt')}
            onClick={() => desk.choose(choice, lang)}
          >
            <span className="grow">{choice.label}</span>
            <ChevronRight />
          </button>
        ))}
        {answer.chips.length > 0 && (
          <div className="chips">
            {answer.chips.map((chip) => (
              <Button
                key={`${chip.label}|${chip.intent}`}
                size="row"
                {...askButton()}
                onClick={() => desk.askChip({ ...chip, label: localWords(chip.label) })}
              >
                {localWords(chip.label)}
              </Button>
            ))}
          </div>
        )}
      </div>
      {canHear || answerId !== null ? (
        <div className="foot">
          <span>{time}</span>
          {canHear && (
            <IconButton size="row" label={t('assistant.readAloud')} on={isSpeaking} onClick={() => desk.toggleSpeech(message)}>
              <Volume2 />
            </IconButton>
          )}
          {answerId !== null && <Feedback message={message} onVote={desk.vote} />}
        </div>
      ) : (
        <small>{time}</small>
      )}
    </div>
  );
}

interface FiguresProps {
  readonly answer: AnswerView;
  readonly words: string;
  readonly title: string;
}

function Figures({ answer: { big, sub, rows, note, ownBillsTag }, words, title }: FiguresProps) {
  const { t } = useLanguage();
  const isBare = big === '' && sub === '' && rows.length === 0;
  return (
    <>
      {ownBillsTag && <span className="tag">{t('assistant.ownBillsTag')}</span>}
      {title && <b>{title}</b>}
      {big && (isFigure(big) ? <MoneyFigure amount={big} /> : <strong>{big}</strong>)}
      {sub && <small>{sub}</small>}
      {isBare && words !== title && <p>{words}</p>}
      {rows.length > 0 && (
        <dl>
          {rows.map(({ label, value }, at) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: two rows may read alike, and none ever moves
            <div key={at}>
              <dt dir="auto">{label}</dt>
              <dd>{isFigure(value) ? <Money amount={value} /> : <bdi>{value}</bdi>}</dd>
            </div>
          ))}
        </dl>
      )}
      {note && (
        <small className="note">
          <Info />
          {note}
        </small>
      )}
    </>
  );
}

const FEEDBACK_TEXTS = {
  none: 'assistant.feedbackAsk',
  saving: 'assistant.feedbackThanks',
  saved: 'assistant.feedbackThanks',
  failed: 'assistant.feedbackFailed',
} as const satisfies Record<FeedbackState['state'], string>;

function Feedback({ message, onVote }: { readonly message: AnswerMessage; readonly onVote: AssistantDesk['vote'] }) {
  const { t } = useLanguage();
  const { vote, state } = message.feedback;
  return (
    <>
      <span className="grow" role="status">
        {t(FEEDBACK_TEXTS[state])}
      </span>
      <IconButton size="row" label={t('assistant.feedbackYes')} on={vote === 'up'} onClick={() => void onVote(message, 'up')}>
        <ThumbsUp />
      </IconButton>
      <IconButton size="row" label={t('assistant.feedbackNo')} on={vote === 'down'} onClick={() => void onVote(message, 'down')}>
        <ThumbsDown />
      </IconButton>
    </>
  );
}
