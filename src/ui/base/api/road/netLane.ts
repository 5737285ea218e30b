// Limits how many requests reach the server at once, and puts those of a screen before background reads: with ten at once over a slow
// connection, the one that somebody waits for would come last.

export interface NetLane {
  run<T>(isBackground: boolean, send: () => Promise<T>): Promise<T>;
}

const NET_LANE_MAX = 3;
const BACKGROUND_MAX = 2;

export function createNetLane(): NetLane {
  const waiting = { screen: [] as (() => void)[], background: [] as (() => void)[] };
  let active = 0;
  let inBackground = 0;

  const mayStart = (isBackground: boolean) => active < NET_LANE_MAX && (!isBackground || inBackground < BACKGROUND_MAX);

  function take(isBackground: boolean): void {
    active += 1;
    if (isBackground) inBackground += 1;
  }

  function drain(): void {
    while (waiting.screen.length > 0 && mayStart(false)) {
      take(false);
      waiting.screen.shift()?.();
    }
    while (waiting.background.length > 0 && mayStart(true)) {
      take(true);
      waiting.background.shift()?.();
    }
  }

  return Object.freeze<NetLane>({
    async run(isBackground, send) {
      await new Promise<void>((start) => {
        waiting[isBackground ? 'background' : 'screen'].push(start);
        drain();
      });
      try {
        return await send();
      } finally {
        active -= 1;
        if (isBackground) inBackground -= 1;
        drain();
      }
    },
  });
}
