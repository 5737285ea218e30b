// Detects a page that hangs. A page stuck in a loop reports nothing and doesn't even react to its close button, so it is asked
// for a sign of life at intervals.

export interface Heartbeat {
  /** A page with an open question box doesn't answer either, though nothing is wrong with it. */
  pause(paused: boolean): void;
  stop(): void;
}

export interface HeartbeatOptions {
  readonly ask: () => Promise<unknown>;
  /** Called once, and again only after the page has answered in between. */
  readonly hung: () => void;
  readonly everyMs?: number;
}

const EVERY_MS = 10_000;
const UNANSWERED = 3; // half a minute: a slow computer with a full disk can take that long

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
    ask().then(alive, alive); // an error is an answer too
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
