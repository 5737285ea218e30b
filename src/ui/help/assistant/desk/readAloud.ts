// Reading answers aloud. Speech runs in the browser's own time: what was stopped still reports its end a moment later, so each speech has a
// mark of its own, and only the last one counts.

import type { Timers } from '../../../../contracts/clock.ts';
import { createView, type Shown } from '../../../base/desk.ts';
import type { PageStore } from '../../../base/pageStore.ts';
import { canReadAloud, pickVoice, READ_ALOUD_KEY, readAloudStored, speechPieces, type Voice } from '../rules/speech.ts';
import { answerSpeechLocale } from '../rules/voiceLanguage.ts';

export interface Utterance {
  readonly words: string;
  /** One of those that it has listed; null for the browser's choice. */
  readonly voice: Voice | null;
  readonly lang: string;
  readonly rate: number;
}

/** The voice of this computer. */
export interface SpeechOutput {
  voices(): readonly Voice[];
  onVoices(listener: () => void): () => void;
  /** One after the other. `ended` hears of each when it is over; false for one that could not be said. */
  say(utterances: readonly Utterance[], ended: (at: number, isSaid: boolean) => void): void;
  silence(): void;
}

export interface ReadAloudView {
  readonly isOn: boolean;
  /** The message that is being read; null in silence. */
  readonly speaking: number | null;
  readonly voices: readonly Voice[];
}

export interface ReadAloud extends Shown<ReadAloudView> {
  /** False: nothing on this computer can speak. */
  readonly isThere: boolean;
  open(): () => void;
  canSpeak(lang: string): boolean;
  toggle(): void;
  /** `unsaid` hears when this computer can't say it after all. */
  speak(message: number, words: string, lang: string, unsaid: () => void): void;
  stop(): void;
}

export interface ReadAloudDeps {
  readonly output: SpeechOutput | null;
  readonly store: Pick<PageStore, 'get' | 'set' | 'remove'>;
  readonly timers: Timers;
}

const RATE = 0.95; // figures are understood better a little slower
const AFTER_SILENCE_MS = 80; // browsers swallow what is said right after a stop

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
