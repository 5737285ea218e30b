/** A file that the server made, for somebody to keep. */
export interface ServerFile {
  /** In base64. */
  readonly content: string;
  readonly type: string;
  readonly name: string;
}
