import { EventEmitter } from 'node:events';
import { expect, test } from 'vitest';
import { createSystemEnd } from './systemEnd.ts';

test('a signal is reported as the end of the system, and without a listener it ends the program by itself', () => {
  const signals = new EventEmitter();
  const end = createSystemEnd({ signals, native: null });
  const told: string[] = [];
  end.on('asked', () => told.push('asked'));
  expect(signals.eventNames()).toEqual([]);
  const off = end.on('ending', () => told.push('ending'));
  end.hold('saving'); // has no effect: a signal can't be refused
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) signals.emit(signal);
  expect(told).toEqual(['ending', 'ending', 'ending']);
  off();
  off();
  expect(signals.eventNames()).toEqual([]);
  end.on('ending', () => {});
  end.stop();
  expect(signals.eventNames()).toEqual([]);
});

test('Windows is told in advance whether a shutdown must wait', () => {
  const held: (string | null)[] = [];
  const told: string[] = [];
  let windows = { asked: () => {}, ending: () => {} };
  const native = {
    watchSessionEnd: (e: typeof windows) => {
      windows = e;
      return { hold: (reason: string | null) => void held.push(reason), stop: () => void held.push('stopped') };
    },
  };
  const end = createSystemEnd({ signals: new EventEmitter(), native });
  end.on('asked', () => told.push('asked'));
  end.on('ending', () => told.push('ending'));
  end.hold('Saving bills');
  windows.asked();
  end.hold(null);
  windows.ending();
  end.stop();
  expect([held, told]).toEqual([
    ['Saving bills', null, 'stopped'],
    ['asked', 'ending'],
  ]);
});
