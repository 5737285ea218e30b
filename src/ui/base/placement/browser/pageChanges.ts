// Calls after the page has changed, but seldom and only while it has nothing else to do: a till that scans ten pieces in a row changes with
// each of them.

const LAYOUT_GAP_MS = 400;
const LAYOUT_IDLE_TIMEOUT_MS = 300;
const LAYOUT_RECHECK_MS = 1500; // a picture that has loaded, a list that was scrolled

/** Gives what ends it. */
export function watchPageChanges(changed: () => void): () => void {
  let lastAt = -Infinity;
  let timer: number | undefined;
  let idle: number | undefined;

  const run = () => {
    timer = undefined;
    idle = undefined;
    lastAt = performance.now();
    changed();
  };
  const schedule = () => {
    if (timer !== undefined || idle !== undefined) return;
    timer = window.setTimeout(
      () => {
        timer = undefined;
        idle = requestIdleCallback(run, { timeout: LAYOUT_IDLE_TIMEOUT_MS });
      },
      Math.max(0, lastAt + LAYOUT_GAP_MS - performance.now()),
    );
  };

  const frame = requestAnimationFrame(run);
  const tree = new MutationObserver(schedule);
  tree.observe(document.body, { childList: true, subtree: true });
  const again = window.setInterval(() => document.visibilityState === 'visible' && schedule(), LAYOUT_RECHECK_MS);
  window.addEventListener('hashchange', schedule);
  window.addEventListener('resize', schedule);

  return () => {
    cancelAnimationFrame(frame);
    clearTimeout(timer);
    if (idle !== undefined) cancelIdleCallback(idle);
    clearInterval(again);
    tree.disconnect();
    window.removeEventListener('hashchange', schedule);
    window.removeEventListener('resize', schedule);
  };
}
