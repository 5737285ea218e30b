// The back office screens that every shop opens load one after the other while the cashier does nothing.

export interface EarlyScreen {
  readonly preload: () => Promise<unknown>;
}

/** `whenIdle` settles at the next quiet moment. */
export async function loadEarly(screens: readonly EarlyScreen[], whenIdle: () => Promise<void>): Promise<void> {
  for (const { preload } of screens) {
    await whenIdle();
    await preload().catch(() => undefined); // it loads again when somebody opens it
  }
}
