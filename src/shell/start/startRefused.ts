// A start that ends before the till's window opens. Nothing was deleted by it, and the text says what the user can do.

export class StartRefused extends Error {
  override readonly name = 'StartRefused';
  readonly exitCode: number;

  /** An empty message: the user has chosen it himself and needs no further words. */
  constructor(message: string, exitCode = 1) {
    super(message);
    this.exitCode = exitCode;
  }
}

export const messageOf = (error: unknown) => (error instanceof Error ? error.message : String(error));

export const dataNotOpened = (error: unknown) =>
  new StartRefused(`Local data could not be opened: ${messageOf(error)}. Nothing was deleted.`);

export const windowNotOpened = (error: unknown) =>
  new StartRefused(`The app could not open its window: ${messageOf(error)}. Your bills are safe on this computer.`);
