// A chat about the sales, beside the dashboard. The user types questions or taps prepared ones; the server answers from the reports.

import { ClipboardList, Volume2, VolumeX } from 'lucide-react';
import { useEffect, useRef, useState } from 'react';
import { useShop } from '../../base/ShopProvider.tsx';
import { DEFAULT_PHONE_CODE } from '../../base/settings/businessSettings.ts';
import { useDesk } from '../../base/useDesk.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { IconButton } from '../../kit/buttons/IconButton.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { withoutSign } from '../../locales/withoutSign.ts';
import { createAssistantDesk } from './desk/assistantDesk.ts';
import { createSpeechOutput } from './desk/browser/speechOutput.ts';
import { createReadAloud } from './desk/readAloud.ts';
import { Messages } from './parts/Messages.tsx';
import { QuestionForm } from './parts/QuestionForm.tsx';
import { QuestionSheet } from './parts/QuestionSheet.tsx';
import { SidePanel } from './parts/SidePanel.tsx';
import { SpeakingBar } from './parts/SpeakingBar.tsx';
import { useAskButton } from './parts/useAskButton.tsx';
import { paymentWordForCountry } from './rules/speech.ts';
import { useTalk } from './TalkScope.tsx';
import './assistant.css';

export default function AskAiPanel({ onClose }: { readonly onClose: () => void }) {
  const { t, lang } = useLanguage();
  const shop = useShop();
  const talk = useTalk(() => {
    const aloud = createReadAloud({ ...shop, output: createSpeechOutput(window) });
    return { aloud, desk: createAssistantDesk({ ...shop, aloud, isOnline: shop.status.isOnline }) };
  });
  const [desk, { messages, waiting, questions }] = useDesk(() => talk.desk);
  const [aloud, { isOn, speaking }] = useDesk(() => talk.aloud);
  useEffect(() => desk.turnTo(lang), [desk, lang]);

  const field = useRef<HTMLInputElement>(null);
  const [isListOpen, setListOpen] = useState(false);
  const isBusy = waiting.length > 0;
  const askButton = useAskButton(isBusy);
  const isIndia = shop.settings.getCountryPhoneCode() === DEFAULT_PHONE_CODE;
  const localWords = (words: string) => paymentWordForCountry(words, isIndia);
  const openList = () => {
    if (questions.state === 'failed') desk.readQuestions();
    setListOpen(true);
  };
  const allQuestions = withoutSign(t('assistant.allQuestions'));

  return (
    <SidePanel
      title={t('assistant.title')}
      about={
        speaking === null ? (
          t('assistant.subtitle')
        ) : (
          <>
            <Volume2 /> {t('assistant.speaking')}
          </>
        )
      }
      tools={
        <>
          {aloud.isThere && (
            <IconButton size="form" label={t(isOn ? 'assistant.readAloudOn' : 'assistant.readAloudOff')} onClick={aloud.toggle}>
              {isOn ? <Volume2 /> : <VolumeX />}
            </IconButton>
          )}
          <IconButton size="form" label={allQuestions} onClick={openList}>
            <ClipboardList />
          </IconButton>
        </>
      }
      closeLabel={t('assistant.close')}
      onClose={onClose}
      initialFocus={field}
    >
      <Messages {...{ desk, aloud, messages, waiting, localWords }} speaking={speaking} />
      {speaking !== null && <SpeakingBar onStop={aloud.stop} nextFocus={field} />}
      <div className="more">
        <Button size="form" onClick={openList}>
          <ClipboardList />
          {allQuestions}
        </Button>
        {questions.state === 'ready' &&
          questions.catalogue.chips.map((chip) => (
            <Button
              key={chip.label}
              size="form"
              {...askButton()}
              onClick={() => desk.askChip({ ...chip, label: localWords(chip.label) })}
            >
              {localWords(chip.label)}
            </Button>
          ))}
      </div>
      <QuestionForm field={field} isBusy={isBusy} onAsk={desk.askWords} />
      <QuestionSheet
        open={isListOpen}
        title={allQuestions}
        questions={questions}
        localWords={localWords}
        isBusy={isBusy}
        onClose={() => setListOpen(false)}
        onRetry={desk.readQuestions}
        onAsk={(question) => {
          setListOpen(false);
          desk.askQuestion(question);
        }}
      />
    </SidePanel>
  );
}
