import { answeringOn, type PageEventDetails, type PageEvents } from '../pageEvents.ts';

export function createWindowEvents(page: Window): PageEvents {
  const emit: PageEvents['emit'] = (name, detail) => void page.dispatchEvent(new CustomEvent(name, { detail }));
  return Object.freeze<PageEvents>({
    emit,
    on<Name extends keyof PageEventDetails>(name: Name, listener: (detail: PageEventDetails[Name]) => void) {
      const heard = (event: Event) => listener((event as CustomEvent<PageEventDetails[Name]>).detail);
      page.addEventListener(name, heard);
      return () => page.removeEventListener(name, heard);
    },
    answering: answeringOn(() => page.location.hash, emit),
  });
}
