import { expect, test } from 'vitest';
import { isTypingTarget } from './typingTarget.ts';

test.each([
  [{ tagName: 'INPUT' }, true],
  [{ tagName: 'textarea' }, true], // lower case, as in a document that is not HTML
  [{ tagName: 'DIV', isContentEditable: true }, true],
  [{ tagName: 'BUTTON', isContentEditable: false }, false],
  [null, false],
])('a key pressed in %j writes something: %s', (target, writes) => expect(isTypingTarget(target)).toBe(writes));
