// Before the session ends, Windows asks every top-level window and wants an answer at once. The browser's windows would just
// agree, so we create a hidden window of our own, whose messages are fetched by a timer.

import type { NativeCalls, SessionEndWatch } from './calls.ts';
import type { Koffi } from './libraries.ts';

const QUERY_END_SESSION = 0x11;
const END_SESSION = 0x16;
const REMOVE = 1; // PM_REMOVE
const FETCH_MS = 100; // Windows waits five seconds for an answer
const CLASS_NAME = 'SessionEndWatch';

export function createSessionEndWatch(
  koffi: Koffi,
  { asked, ending }: Parameters<NativeCalls['watchSessionEnd']>[0],
): SessionEndWatch {
  const pointer = koffi.pointer('void');
  const text = 'const char16_t *';
  const user = koffi.load('user32.dll');
  const Procedure = koffi.proto('intptr_t', [pointer, 'uint32_t', 'uintptr_t', 'intptr_t']);
  const WindowClass = koffi.struct({
    size: 'uint32_t',
    style: 'uint32_t',
    procedure: koffi.pointer(Procedure),
    classExtra: 'int32_t',
    windowExtra: 'int32_t',
    instance: pointer,
    icon: pointer,
    cursor: pointer,
    background: pointer,
    menuName: text,
    className: text,
    smallIcon: pointer,
  });
  const registerClass = user.func('RegisterClassExW', 'uint16_t', [koffi.pointer(WindowClass)]);
  const unregisterClass = user.func('UnregisterClassW', 'int32_t', [text, pointer]);
  const createWindow = user.func('CreateWindowExW', pointer, [
    ...['uint32_t', text, text, 'uint32_t'],
    ...['int32_t', 'int32_t', 'int32_t', 'int32_t'],
    ...[pointer, pointer, pointer, pointer],
  ]);
  const destroyWindow = user.func('DestroyWindow', 'int32_t', [pointer]);
  const defaultAnswer = user.func('DefWindowProcW', 'intptr_t', [pointer, 'uint32_t', 'uintptr_t', 'intptr_t']);
  const peekMessage = user.func('PeekMessageW', 'int32_t', [pointer, pointer, 'uint32_t', 'uint32_t', 'uint32_t']);
  const dispatchMessage = user.func('DispatchMessageW', 'intptr_t', [pointer]);
  const blockEnd = user.func('ShutdownBlockReasonCreate', 'int32_t', [pointer, text]);
  const allowEnd = user.func('ShutdownBlockReasonDestroy', 'int32_t', [pointer]);
  const moduleHandle = koffi.load('kernel32.dll').func('GetModuleHandleW', pointer, [text]);

  let held = false;
  const answer = (window: unknown, message: number, first: unknown, second: unknown): unknown => {
    if (message === QUERY_END_SESSION) {
      if (held) setImmediate(asked); // the answer first: listeners may take their time
      return held ? 0 : 1;
    }
    if (message === END_SESSION) {
      if (Number(first) !== 0) ending(); // at once: Windows may end us as soon as this returns
      return 0;
    }
    return defaultAnswer(window, message, first, second);
  };

  const procedure = koffi.register(answer, koffi.pointer(Procedure));
  const instance = moduleHandle(null);
  registerClass({
    size: koffi.sizeof(WindowClass),
    style: 0,
    procedure,
    classExtra: 0,
    windowExtra: 0,
    instance,
    icon: null,
    cursor: null,
    background: null,
    menuName: null,
    className: CLASS_NAME,
    smallIcon: null,
  });
  const window = createWindow(0, CLASS_NAME, '', 0, 0, 0, 0, 0, null, null, instance, null);
  const message = Buffer.alloc(48); // MSG
  const fetching = setInterval(() => {
    while (peekMessage(message, null, 0, 0, REMOVE) !== 0) dispatchMessage(message);
  }, FETCH_MS);
  fetching.unref();

  return Object.freeze<SessionEndWatch>({
    hold: (reason) => {
      held = reason !== null;
      if (reason === null) allowEnd(window);
      else blockEnd(window, reason);
    },
    stop: () => {
      clearInterval(fetching);
      destroyWindow(window);
      unregisterClass(CLASS_NAME, instance);
      koffi.unregister(procedure);
    },
  });
}
