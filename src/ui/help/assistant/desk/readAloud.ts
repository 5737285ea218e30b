// Reads answers aloud. The browser reports the end of a stopped speech a moment later, so each speech has a mark of its own, and only
// events of the last one count.

import type { Timers } from '../../../../contracts/clock.ts';
import { createView, type Shown } from '../../../base/desk.ts';
import type { PageStore } from '../../../base/pageStore.ts';
import { canReadAloud, pickVoice, READ_ALOUD_KEY, readAloudStored, speechPieces, type Voice } from '../rules/speech.ts';
import { answerSpeechLocale } from '../rules/voiceLanguage.ts';

export interface Utterance {
  readonly words: string;
  /** One of the listed voices; null leaves the choice to the browser. */
  readonly voice: Voice | null;
  readonly lang: string;
  readonly rate: number;
}

export interface SpeechOutput {
  voices(): readonly Voice[];
  onVoices(listener: () => void): () => void;
  /** Speaks the utterances one after the other. `ended` is called after each; `isSaid` is false when it could not be spoken. */
  say(utterances: readonly Utterance[], ended: (at: number, isSaid: boolean) => void): void;
  silence(): void;
}

export interface ReadAloudView {
  readonly isOn: boolean;
  /** The id of the message that is being read; null when none is. */
  readonly speaking: number | null;
  readonly voices: readonly Voice[];
}

export interface ReadAloud extends Shown<ReadAloudView> {
  /** False when this computer has no speech output. */
  readonly isThere: boolean;
  open(): () => void;
  canSpeak(lang: string): boolean;
  toggle(): void;
  /** `unsaid` is called when the computer can't speak the text after all. */
  speak(message: number, words: string, lang: string, unsaid: () => void): void;
  stop(): void;
}

export interface ReadAloudDeps {
  readonly output: SpeechOutput | null;
  readonly store: Pick<PageStore, 'get' | 'set' | 'remove'>;
  readonly timers: Timers;
}

const RATE = 0.95; // slightly slower, which makes figures easier to understand
const AFTER_SILENCE_MS = 80; // browsers ignore speech that starts right after a stop

export function createReadAloud({ output, store, timers }: ReadAloudDeps): ReadAloud {
  const { view, subscribe, change } = createView<ReadAloudView>({
    isOn: output !== null && readAloudStored(store.get(READ_ALOUD_KEY)),
    speaking: null,
    voices: [],
  });
  let current = {}; // the mark of the last speech, or of the silence after it

  function stop(): void {
    current = {};
    output?.silence();
    if (view().speaking !== null) change({ speaking: null });
  }

  return Object.freeze<ReadAloud>({
    view,
    subscribe,
    isThere: output !== null,
    open() {
      const read = () => change({ voices: output?.voices() ?? [] });
      read();
      return output?.onVoices(read) ?? (() => undefined);
    },
    canSpeak: (lang) => canReadAloud(output !== null, view().voices, lang),
    toggle() {
      const isOn = !view().isOn;
      if (isOn) store.set(READ_ALOUD_KEY, '1');
      else {
        store.remove(READ_ALOUD_KEY);
        stop();
      }
      change({ isOn });
    },
    speak(message, words, lang, unsaid) {
      const { voices } = view();
      if (!output || !canReadAloud(true, voices, lang)) return unsaid();
      const voice = pickVoice(voices, lang);
      const spoken = { voice, lang: voice?.lang ?? answerSpeechLocale(lang), rate: RATE };
      const utterances = speechPieces(words).map((piece) => ({ words: piece, ...spoken }));
      stop();
      const own = {};
      current = own;
      change({ speaking: message });
      timers.setTimeout(() => {
        if (current !== own) return;
        output.say(utterances, (at, isSaid) => {
          if (current !== own || (isSaid && at < utterances.length - 1)) return;
          stop();
          if (!isSaid) unsaid();
        });
      }, AFTER_SILENCE_MS);
    },
    stop,
  });
}
