// Answers that serve more than one screen for a while. A write may make them wrong, also those that are still on their way: they were read
// before it, or for the shop that was open before.

import type { RouterReply } from '../../../../contracts/requests.ts';

export interface ReplyMemo {
  find(key: string, maxAgeMs: number): RouterReply | null;
  /** Opened before a read is sent; keeps its answer unless everything was forgotten meanwhile. */
  reader(key: string): { keep(reply: RouterReply): void; forget(): void };
  clear(): void;
}

export function createReplyMemo(elapsed: () => number): ReplyMemo {
  let kept = new Map<string, { readonly at: number; readonly reply: RouterReply }>();
  return Object.freeze<ReplyMemo>({
    find(key, maxAgeMs) {
      const found = kept.get(key);
      return found && elapsed() - found.at < maxAgeMs ? found.reply : null;
    },
    reader(key) {
      const into = kept; // once cleared, nobody looks here any more
      return {
        keep: (reply) => void into.set(key, { at: elapsed(), reply }),
        forget: () => void into.delete(key),
      };
    },
    clear() {
      kept = new Map();
    },
  });
}
