// The error of a start that ends before the till's window opens. Nothing was deleted, and the message says what the user can do.

export class StartRefused extends Error {
  override readonly name = 'StartRefused';
  readonly exitCode: number;

  /** With an empty message no box is shown, because the user himself has ended the start. */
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
