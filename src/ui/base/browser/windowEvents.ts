import type { PageEventDetails, PageEvents } from '../pageEvents.ts';

export function createWindowEvents(page: EventTarget): PageEvents {
  return Object.freeze<PageEvents>({
    emit: (name, detail) => void page.dispatchEvent(new CustomEvent(name, { detail })),
    on<Name extends keyof PageEventDetails>(name: Name, listener: (detail: PageEventDetails[Name]) => void) {
      const heard = (event: Event) => listener((event as CustomEvent<PageEventDetails[Name]>).detail);
      page.addEventListener(name, heard);
      return () => page.removeEventListener(name, heard);
    },
  });
}
