// Answers that are reused for a while. A write may make them outdated, and so may opening another shop; this also holds for answers that
// are still on their way.

import type { RouterReply } from '../../../../contracts/requests.ts';

export interface ReplyMemo {
  find(key: string, maxAgeMs: number): RouterReply | null;
  /** Created before the request is sent; stores its answer unless the memo was cleared meanwhile. */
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
      const into = kept; // after a clear, `kept` is another map and nobody reads this one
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
