// Reads a chosen file into a record that the bridge can carry: it takes records and bytes, but no files.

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
