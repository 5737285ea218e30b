// The chat with the assistant. It stays when the panel is closed, so that the user can look at a report and come back. Answers may arrive
// late and in any order: each is placed below its own question, and dropped when that question is gone.

import type { JsonRecord } from '../../../../rules/values.ts';
import { ApiError } from '../../../base/api/apiError.ts';
import { createView } from '../../../base/desk.ts';
import type { Shop } from '../../../base/shop.ts';
import type { TextKey } from '../../../locales/english/dictionary.ts';
import { AnswerKind, type AnswerView, buildAssistantAnswer, type Offer } from '../rules/answerView.ts';
import { type AskInput, buildAssistantRequest, isOfflineError, type SentRequest, withChannel } from '../rules/askRequest.ts';
import { type FeedbackState, nextFeedback, type Vote } from '../rules/feedback.ts';
import { buildQuestionCatalogue, type Question, type QuestionCatalogue } from '../rules/questionCatalogue.ts';
import { GREETING_CHIP, greetingDue, shouldSpeak } from '../rules/speech.ts';
import { baseLanguage } from '../rules/voiceLanguage.ts';
import type { ReadAloud } from './readAloud.ts';

interface Said {
  readonly id: number;
  /** Epoch ms. */
  readonly at: number;
}

export interface AskedMessage extends Said {
  readonly by: 'me';
  readonly text: string;
}

/** A text from the panel itself. */
export interface ToldMessage extends Said {
  readonly by: 'panel';
  readonly key: TextKey;
  /** The language that the text is about. */
  readonly lang?: string;
}

export interface AnswerMessage extends Said {
  readonly by: 'server';
  readonly answer: AnswerView;
  readonly feedback: FeedbackState;
}

export type Message = AskedMessage | ToldMessage | AnswerMessage;

export type Questions =
  | { readonly state: 'loading' }
  | { readonly state: 'failed' }
  | { readonly state: 'ready'; readonly catalogue: QuestionCatalogue };

export interface AssistantView {
  readonly messages: readonly Message[];
  /** Ids of the messages that wait for an answer. No other question can be asked meanwhile. */
  readonly waiting: readonly number[];
  readonly questions: Questions;
}

export interface AssistantDeps extends Pick<Shop, 'dates' | 'clock' | 'log'> {
  readonly calls: Pick<Shop['calls'], 'assistant'>;
  /** Whether the browser reports a network. */
  readonly isOnline: () => boolean;
  readonly aloud: ReadAloud;
}

export type AssistantDesk = ReturnType<typeof createAssistantDesk>;

const NO_VOTE: FeedbackState = Object.freeze({ vote: null, state: 'none' });
const LOADING: Questions = Object.freeze({ state: 'loading' });
const FAILED: Questions = Object.freeze({ state: 'failed' });

export function createAssistantDesk({ calls, dates, clock, log, isOnline, aloud }: AssistantDeps) {
  const { askAssistant, rateAnswer, listQuestions } = calls.assistant;
  const { view, subscribe, change } = createView<AssistantView>({ messages: [], waiting: [], questions: LOADING });
  let lang: string | null = null; // the language of the screens; null while the panel is closed
  let ids = 0;
  let lastPeriod: string | null = null; // of the last answer, so that "and by card?" asks about the same days
  let greetedAt: number | null = null;
  const kept = new Map<string, Questions>(); // loaded questions, by language and day
  let wanted = ''; // the key of the questions that the panel waits for
  const voiceless = new Set<string>(); // languages for which the user was already told that this computer has no voice

  const stamp = (): Said => {
    ids += 1;
    return { id: ids, at: clock.now() };
  };
  const put = (message: Message) => change({ messages: [...view().messages, message] });

  async function replyTo(request: SentRequest): Promise<JsonRecord> {
    try {
      return await askAssistant(request);
    } catch (error) {
      log('assistant.noAnswer', { error: String(error) });
      if (isOfflineError(error, isOnline())) return { kind: AnswerKind.OFFLINE };
      if (error instanceof ApiError) return { kind: AnswerKind.ERROR, displayText: error.message };
      return { kind: AnswerKind.CLIENT_ERROR };
    }
  }

  function speak({ id, answer }: AnswerMessage): void {
    const spoken = baseLanguage(answer.lang ?? lang) || 'en';
    aloud.speak(id, answer.speakText, spoken, () => {
      if (voiceless.has(spoken)) return;
      voiceless.add(spoken);
      put({ ...stamp(), by: 'panel', key: 'assistant.noVoice', lang: spoken });
    });
  }

  /** Inserts the answer below its question; null when the question is gone. */
  function answer(question: number, reply: JsonRecord): AnswerMessage | null {
    const { messages, waiting } = view();
    const place = messages.findIndex(({ id }) => id === question);
    if (place < 0) return null;
    const message: AnswerMessage = {
      ...stamp(),
      by: 'server',
      answer: buildAssistantAnswer(reply),
      feedback: NO_VOTE,
    };
    lastPeriod = message.answer.period ?? lastPeriod;
    change({ messages: messages.toSpliced(place + 1, 0, message), waiting: waiting.filter((id) => id !== question) });
    return message;
  }

  async function ask(input: AskInput, question: AskedMessage | ToldMessage): Promise<void> {
    const auto = question.by === 'panel';
    const askedIn = lang;
    const request = withChannel(buildAssistantRequest(input, { locale: lang ?? '', lastPeriod }), { auto });
    if (!request) return;
    put(question);
    if (!isOnline()) {
      answer(question.id, { kind: AnswerKind.OFFLINE });
      return;
    }
    change({ waiting: [...view().waiting, question.id] });
    const answered = answer(question.id, await replyTo(request));
    const canSpeak = answered?.answer.canSpeak === true;
    if (answered && shouldSpeak({ canSpeak, readAloud: aloud.view().isOn, auto, sameLang: lang === askedIn })) speak(answered);
  }

  function greet(): void {
    greetedAt = clock.now();
    void ask({ type: 'chip', chip: GREETING_CHIP }, { ...stamp(), by: 'panel', key: 'assistant.greet' });
  }

  /** Sends a question; `words` is the text that the chat shows for it. */
  function askFor(input: AskInput, words: string): void {
    if (view().waiting.length > 0) return;
    aloud.stop();
    void ask(input, { ...stamp(), by: 'me', text: words });
  }

  async function readQuestions(): Promise<void> {
    const locale = lang ?? '';
    const key = `${locale}|${dates.todayKey()}`;
    wanted = key;
    const known = kept.get(key);
    if (known) return change({ questions: known });
    if (!isOnline()) return change({ questions: FAILED });
    change({ questions: LOADING });
    let questions = FAILED;
    try {
      questions = { state: 'ready', catalogue: buildQuestionCatalogue(await listQuestions(locale)) };
      kept.set(key, questions);
    } catch (error) {
      log('assistant.noQuestions', { error: String(error) });
    }
    if (wanted === key) change({ questions });
  }

  function rate(id: number, feedback: FeedbackState): void {
    change({ messages: view().messages.map((each) => (each.id === id && each.by === 'server' ? { ...each, feedback } : each)) });
  }

  async function isRated(answerId: string, vote: Vote): Promise<boolean> {
    if (!isOnline()) return false;
    try {
      return await rateAnswer({ answerId, helpful: vote === 'up' });
    } catch (error) {
      log('assistant.notRated', { error: String(error) });
      return false;
    }
  }

  return Object.freeze({
    view,
    subscribe,
    /** Called when the panel opens; the returned function is called when it closes. */
    open: () => () => {
      lang = null;
      aloud.stop();
    },
    /** Called with the language of the screens. When it has changed, a new chat begins. */
    turnTo(next: string) {
      if (next === lang) return;
      const isOther = lang !== null;
      lang = next;
      if (isOther) {
        aloud.stop();
        change({ messages: [], waiting: [] });
      }
      if (greetingDue(view().messages.length, greetedAt, clock.now())) greet();
      void readQuestions();
    },
    askWords: (words: string) => askFor({ type: 'text', text: words }, words.trim()),
    askQuestion: ({ id, text: words }: Question) => askFor({ type: 'question', questionId: id }, words),
    askChip: (chip: Offer) => askFor({ type: 'chip', chip }, chip.label),
    /** Asks one of the follow-up questions that an answer in `replyLang` has offered. */
    choose: (choice: Offer, replyLang: string | null) => askFor({ type: 'choice', choice, replyLang }, choice.label),
    readQuestions: () => void readQuestions(),
    /** Reads the answer aloud, or stops doing so. */
    toggleSpeech(message: AnswerMessage) {
      if (aloud.view().speaking === message.id) aloud.stop();
      else speak(message);
    },
    async vote({ id, answer: { answerId }, feedback }: AnswerMessage, vote: Vote) {
      const { send, ...saving } = nextFeedback(feedback, vote);
      if (!send || answerId === null) return;
      rate(id, saving);
      const saved = await isRated(answerId, vote);
      const isLast = view().messages.some((each) => each.by === 'server' && each.feedback === saving);
      if (isLast) rate(id, saved ? { vote, state: 'saved' } : { vote: null, state: 'failed' });
    },
  });
}
