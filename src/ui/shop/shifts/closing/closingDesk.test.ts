import { expect, test } from 'vitest';
import { ApiError } from '../../../base/api/apiError.ts';
import { createClosingDesk } from './closingDesk.ts';

function openDesk(refusal: Error | null = null) {
  const asked: unknown[] = [];
  const desk = createClosingDesk({
    async handleCloseShift(...count) {
      asked.push(count);
      if (refusal !== null) throw refusal;
    },
  });
  const closed: unknown[] = [];
  return { desk, asked, closed, close: () => desk.closeRegister((counted) => closed.push(counted)) };
}

test.each([
  ['', null],
  ['-1', null],
  ['.', null],
  ['0', 0],
  ['3091.75', 3091.75],
])('a count of "%s" closes the register with %s (null: refused)', async (cash, countedCash) => {
  const { desk, asked, closed, close } = openDesk();
  desk.set({ cash, notes: 'a' });
  await Promise.all([close(), close()]);
  if (countedCash === null) {
    expect([asked, closed, desk.view().problem]).toEqual([[], [], 'shift.enterCountedCash']);
  } else {
    expect([asked, closed]).toEqual([[[countedCash, 'a']], [{ countedCash, notes: 'a' }]]);
    expect(desk.view()).toMatchObject({ cash: '', notes: '', busy: false });
  }
});

test.each([
  [new ApiError('Unable to find shift details', 'BUSINESS_ERROR'), { words: 'Unable to find shift details' }],
  [new ApiError('', 'BUSINESS_ERROR'), 'shift.failedCloseShift'],
  [new TypeError('x is undefined'), 'shift.failedCloseShift'],
])('the failure "%s" is shown, and the typed count stays', async (refusal, problem) => {
  const { desk, closed, close } = openDesk(refusal);
  desk.set({ cash: '12' });
  await close();
  expect([desk.view(), closed]).toEqual([{ cash: '12', notes: '', problem, busy: false }, []]);
});
