// Is anybody still at home in the page? A page stuck in a loop tells nobody; it just stops answering, even to its close
// button. So it is asked now and then.

export interface Heartbeat {
  /** A page with an open question box answers nothing either, and is well. */
  pause(paused: boolean): void;
  stop(): void;
}

export interface HeartbeatOptions {
  readonly ask: () => Promise<unknown>;
  /** Once, until the page has answered again. */
  readonly hung: () => void;
  readonly everyMs?: number;
}

const EVERY_MS = 10_000;
const UNANSWERED = 3; // half a minute: a slow computer with a full disk gets that far

export function startHeartbeat({ ask, hung, everyMs = EVERY_MS }: HeartbeatOptions): Heartbeat {
  let unanswered = 0;
  let paused = false;
  const timer = setInterval(() => {
    if (paused) return;
    if (unanswered === UNANSWERED) hung();
    unanswered += 1;
    const alive = () => {
      unanswered = 0;
    };
    ask().then(alive, alive); // a refusal is an answer too
  }, everyMs);
  timer.unref();
  return Object.freeze<Heartbeat>({
    pause: (now) => {
      paused = now;
      unanswered = 0;
    },
    stop: () => clearInterval(timer),
  });
}
