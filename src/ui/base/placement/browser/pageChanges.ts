// Reports that the page has changed, but rarely and only while the browser is idle: a till that scans ten items in a row changes the page
// with each of them.

const LAYOUT_GAP_MS = 400;
const LAYOUT_IDLE_TIMEOUT_MS = 300;
const LAYOUT_RECHECK_MS = 1500; // for changes that no observer reports, such as a loaded picture or a scrolled list

/** Returns a function that stops watching. */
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
