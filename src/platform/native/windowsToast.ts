// Toasts (system notifications) need the newer Windows interface, which consists of objects: each is a pointer to a table of
// functions, called by their position in the table. Windows fixes the positions and interface ids below for ever.

import type { NativeCalls } from './calls.ts';
import { type Koffi, systemError } from './libraries.ts';

const TOAST_MANAGER = 'Windows.UI.Notifications.ToastNotificationManager';
const TOAST = 'Windows.UI.Notifications.ToastNotification';
const XML = 'Windows.Data.Xml.Dom.XmlDocument';
const INTERFACE = {
  toastManager: '50ac103f-d235-4598-bbef-98fe4d1a3ad4',
  toastFactory: '04124b20-82c6-4229-b109-fd9ed4662b53',
  xmlDocument: 'f7f3a506-1e87-42d6-bcfb-b8c809fa5494',
  xmlReader: '6cd0e74e-ee65-4489-9ebf-ca43e87ba637',
};
const PLACE = { queryInterface: 0, release: 2, notifierWithId: 7, createToast: 6, loadXml: 6, show: 6, setting: 8 };
const POINTER_BYTES = 8;
const ENABLED = 0; // others: switched off for the program, for the user or by a policy

export function createToasts(koffi: Koffi): NativeCalls['toast'] {
  const pointer = koffi.pointer('void');
  const pointerOut = koffi.out(koffi.pointer(pointer));
  const base = koffi.load('combase.dll');
  const start = base.func('RoInitialize', 'int32_t', ['int32_t']);
  const factoryOf = base.func('RoGetActivationFactory', 'int32_t', [pointer, pointer, pointerOut]);
  const activate = base.func('RoActivateInstance', 'int32_t', [pointer, pointerOut]);
  const createText = base.func('WindowsCreateString', 'int32_t', ['const char16_t *', 'uint32_t', pointerOut]);
  const deleteText = base.func('WindowsDeleteString', 'int32_t', [pointer]);

  const Take = koffi.proto('int32_t', [pointer, pointer]);
  const Give = koffi.proto('int32_t', [pointer, pointer, pointerOut]);
  const Read = koffi.proto('int32_t', [pointer, koffi.out(koffi.pointer('int32_t'))]);
  const Release = koffi.proto('uint32_t', [pointer]);

  return (appId, title, body) => {
    const cleanUp: (() => void)[] = [];

    const check = (name: string, answer: number) => {
      if (answer < 0) throw systemError(name, answer >>> 0);
    };
    const method = (object: unknown, place: number): unknown =>
      koffi.decode(koffi.decode(object, pointer), place * POINTER_BYTES, pointer);
    const owned = (object: unknown) => {
      cleanUp.push(() => koffi.call(method(object, PLACE.release), Release, object));
      return object;
    };
    const text = (value: string): unknown => {
      const made: [unknown] = [null];
      check('WindowsCreateString', createText(value, value.length, made));
      cleanUp.push(() => deleteText(made[0]));
      return made[0];
    };
    /** Calls a method that takes one argument and returns an object. */
    const ask = (name: string, object: unknown, place: number, argument: unknown): unknown => {
      const answer: [unknown] = [null];
      check(name, koffi.call(method(object, place), Give, object, argument, answer));
      return owned(answer[0]);
    };
    const factory = (name: string, id: string): unknown => {
      const made: [unknown] = [null];
      check(name, factoryOf(text(name), interfaceId(id), made));
      return owned(made[0]);
    };

    start(0); // needed once; calling it again does no harm
    try {
      const made: [unknown] = [null];
      check(XML, activate(text(XML), made));
      const xml = owned(made[0]);
      const reader = ask('IXmlDocumentIO', xml, PLACE.queryInterface, interfaceId(INTERFACE.xmlReader));
      check('LoadXml', koffi.call(method(reader, PLACE.loadXml), Take, reader, text(toastXml(title, body))));
      const document = ask('IXmlDocument', xml, PLACE.queryInterface, interfaceId(INTERFACE.xmlDocument));
      const toast = ask('CreateToastNotification', factory(TOAST, INTERFACE.toastFactory), PLACE.createToast, document);
      const manager = factory(TOAST_MANAGER, INTERFACE.toastManager);
      const notifier = ask('CreateToastNotifierWithId', manager, PLACE.notifierWithId, text(appId));
      check('Show', koffi.call(method(notifier, PLACE.show), Take, notifier, toast));
      // `Show` succeeds even when notifications are switched off, so the setting must be checked. It is only known after the
      // first toast.
      const setting = [ENABLED];
      check('Setting', koffi.call(method(notifier, PLACE.setting), Read, notifier, setting));
      if (setting[0] !== ENABLED) throw new Error(`Windows shows no notifications of this program (${setting[0]}).`);
    } finally {
      for (const fn of cleanUp.reverse()) fn();
    }
  };
}

function toastXml(title: string, body: string): string {
  const texts = [title, body].map((text) => `<text>${escapeXml(text)}</text>`).join('');
  return `<toast><visual><binding template="ToastGeneric">${texts}</binding></visual></toast>`;
}

const escapeXml = (text: string) =>
  text
    .replace(/[\u0000-\u0008\u000b\u000c\u000e-\u001f]/g, '')
    .replaceAll('&', '&amp;')
    .replaceAll('<', '&lt;')
    .replaceAll('>', '&gt;');

/** In memory, the bytes of the first three groups are in reverse order. */
function interfaceId(id: string): Buffer {
  const [first = '', second = '', third = '', ...rest] = id.split('-');
  const turned = [first, second, third].map((group) => Buffer.from(group, 'hex').reverse());
  return Buffer.concat([...turned, Buffer.from(rest.join(''), 'hex')]);
}
