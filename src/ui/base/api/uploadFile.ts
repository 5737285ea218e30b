// A chosen file as it travels to the program: the bridge carries records and bytes, no files.

export interface ApiFile {
  readonly name: string;
  /** Its media type. */
  readonly type: string;
  arrayBuffer(): Promise<ArrayBuffer>;
}

export const fileToSend = async (file: ApiFile) => ({
  name: file.name || 'upload',
  type: file.type || 'application/octet-stream',
  bytes: await file.arrayBuffer(),
});
