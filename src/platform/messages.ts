// The channels between pages and program. Each channel exists once for all windows; every message carries its sender, taken from
// the address that the browser itself reports.

import { within } from './browserProcess.ts';
import type { PageLink } from './pageLink.ts';
import type { NumberedPageWord, ProgramWord } from './pageScripts/port.ts';
import { plainJson } from './plainJson.ts';
import type { OwnAnswer } from './requests.ts';
import type { Messages, PlatformOptions, Sender } from './types.ts';

export interface PageMessages extends Messages {
  /** Serves the messages of one page. */
  attach(link: PageLink, senderOf: (frameId: string) => Sender): PageMail;
}

export interface PageMail {
  push(channel: string, value: unknown): void;
  /**
   * Answers a synchronous read: the page's script is blocked until the answer arrives. Messages that the page sent before it are
   * handled first.
   */
  load(channel: string, from: Sender, document: string, after: number): Promise<OwnAnswer>;
  /** Returns an answer that was too long for a message; it can be fetched once. */
  longAnswer(document: string, id: string): OwnAnswer;
}

type Called = Parameters<Messages['call']>[1];
type Received = Parameters<Messages['receive']>[1];
type Loaded = Parameters<Messages['load']>[1];

const LONG_CHARS = 256 * 1024; // a list of some hundred products; the page fetches answers above this length
const EARLIER_WORDS_MS = 2000; // earlier messages have always arrived long before, but a blocked page must not wait for ever

export function createMessages(log: PlatformOptions['log']): PageMessages {
  const calls = new Map<string, Called>();
  const receivers = new Map<string, Received>();
  const loads = new Map<string, Loaded>();

  function attach(link: PageLink, senderOf: (frameId: string) => Sender): PageMail {
    let heard = { document: '', number: 0 };
    let waiting: { document: string; number: number; resolve: () => void }[] = [];
    let longAnswers = new Map<string, string>(); // of the latest document, by the id of the call

    const tell = (word: ProgramWord, value?: string) => {
      const head = JSON.stringify(word);
      const text = value === undefined ? head : `${head.slice(0, -1)},"value":${value}}`;
      link.use('deliver', text).catch((error: unknown) => log('message.undelivered', { kind: word.kind, error: String(error) }));
    };

    async function answer(word: NumberedPageWord & { kind: 'call' }, from: Sender): Promise<void> {
      const { document, id, channel } = word;
      try {
        const fn = calls.get(channel);
        if (!fn) throw Object.assign(new Error(`no channel ${channel}`), { code: 'no-channel' });
        const value = plainJson(await fn(word.value, from));
        if (value === undefined || value.length < LONG_CHARS || document !== heard.document) {
          tell({ kind: 'answer', document, id }, value);
          return;
        }
        longAnswers.set(String(id), value);
        tell({ kind: 'waits', document, id });
      } catch (error) {
        const { message, code } = error instanceof Error ? (error as NodeJS.ErrnoException) : { message: String(error) };
        tell({ kind: 'failure', document, id, message, ...(code === undefined ? {} : { code }) });
      }
    }

    function note({ document, number }: NumberedPageWord): void {
      if (document !== heard.document) longAnswers = new Map();
      heard = { document, number };
      const isHeard = (w: { document: string; number: number }) => w.document === document && w.number <= number;
      for (const w of waiting.filter(isHeard)) w.resolve();
      waiting = waiting.filter((w) => !isHeard(w));
    }

    link.onWord((word, frameId) => {
      try {
        if (word.kind === 'call') answer(word, senderOf(frameId));
        if (word.kind === 'send') receivers.get(word.channel)?.(word.value, senderOf(frameId));
      } finally {
        note(word); // even when the receiver has thrown
      }
    });

    return Object.freeze<PageMail>({
      push: (channel, value) => tell({ kind: 'push', channel }, plainJson(value)),
      load: async (channel, from, document, after) => {
        if (after > 0 && !(heard.document === document && heard.number >= after)) {
          const earlier = new Promise<void>((resolve) => waiting.push({ document, number: after, resolve }));
          await within(EARLIER_WORDS_MS, earlier).catch(() => log('message.lost', { channel, after, heard: heard.number }));
        }
        const fn = loads.get(channel);
        if (!fn) return { status: 404, text: `no channel ${channel}` };
        return { status: 200, text: fn(from) };
      },
      longAnswer: (document, id) => {
        const text = document === heard.document ? longAnswers.get(id) : undefined;
        longAnswers.delete(id);
        return text === undefined ? { status: 404, text: 'no such answer' } : { status: 200, text };
      },
    });
  }

  return Object.freeze<PageMessages>({
    call: (channel, fn) => {
      calls.set(channel, fn);
    },
    receive: (channel, fn) => {
      receivers.set(channel, fn);
    },
    load: (channel, fn) => {
      loads.set(channel, fn);
    },
    attach,
  });
}
