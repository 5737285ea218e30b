import { CheckCheck } from 'lucide-react';
import { Fragment, type ReactNode, useLayoutEffect, useRef } from 'react';
import { useShop } from '../../../base/ShopProvider.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { AssistantView, Message, ToldMessage } from '../desk/assistantDesk.ts';
import { languageName } from '../rules/voiceLanguage.ts';
import { Answer, type TalkProps } from './Answer.tsx';

export type MessagesProps = TalkProps & Pick<AssistantView, 'messages' | 'waiting'>;

export function Messages({ messages, waiting, ...given }: MessagesProps) {
  const { t } = useLanguage();
  const { dates, clock } = useShop();
  const list = useRef<HTMLDivElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: scrolls to the end whenever something was added
  useLayoutEffect(() => {
    if (list.current) list.current.scrollTop = list.current.scrollHeight;
  }, [messages.length, waiting.length]);
  const drawn = (message: Message): ReactNode => {
    const time = dates.formatTime(message.at);
    if (message.by === 'server') return <Answer {...given} message={message} time={time} isBusy={waiting.length > 0} />;
    if (message.by === 'panel') return <Told message={message} time={time} />;
    return (
      <div className="me">
        <bdi>{message.text}</bdi>
        <small>
          {time} <CheckCheck />
        </small>
      </div>
    );
  };
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard can scroll it
    <div className="talk" role="log" aria-live="polite" aria-label={t('assistant.title')} tabIndex={0} ref={list}>
      <p className="day">
        {t('assistant.today')} · {dates.formatDate(clock.now())}
      </p>
      {messages.map((message) => (
        <Fragment key={message.id}>
          {drawn(message)}
          {waiting.includes(message.id) && <Waits />}
        </Fragment>
      ))}
    </div>
  );
}

function Told({ message: { key, lang }, time }: { readonly message: ToldMessage; readonly time: string }) {
  const { t } = useLanguage();
  return (
    <div className="bot">
      {t(key, { lang: languageName(lang) })}
      <small>{time}</small>
    </div>
  );
}

const Waits = () => (
  <div className="bot waits" role="status">
    <i />
    <i />
    <i />
  </div>
);
