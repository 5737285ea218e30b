import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { startHeartbeat } from './heartbeat.ts';

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

test('a page is reported as stuck once, after three unanswered questions, and again only after it has answered', async () => {
  let answers = true;
  const hung = vi.fn();
  const heartbeat = startHeartbeat({ ask: () => (answers ? Promise.resolve() : new Promise(() => {})), hung, everyMs: 10 });
  const pass = (questions: number) => vi.advanceTimersByTimeAsync(questions * 10);

  await pass(50);
  answers = false;
  await pass(3);
  expect(hung).not.toHaveBeenCalled();
  await pass(50);
  expect(hung).toHaveBeenCalledTimes(1);
  answers = true;
  await pass(1);
  answers = false;
  heartbeat.pause(true); // a question box is open
  await pass(50);
  expect(hung).toHaveBeenCalledTimes(1);
  heartbeat.pause(false);
  await pass(4);
  expect(hung).toHaveBeenCalledTimes(2);
  heartbeat.stop();
});
