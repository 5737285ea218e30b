// The thread behind the first page: the only place that opens the database, and it answers one request at a time.

import { parentPort, workerData } from 'node:worker_threads';
import { openCipherSqlite } from '../storage/cipherSqlite.ts';

export interface SlipStoreData {
  readonly file: string;
  readonly key: Uint8Array;
}
export interface SlipRequest {
  readonly id: number;
  readonly addNote: boolean;
}
export interface SlipReply {
  readonly id: number;
  readonly slip: { readonly shop: string; readonly notes: number };
}

const { file, key }: SlipStoreData = workerData;
const database = await openCipherSqlite(file, key);
database.exec('CREATE TABLE IF NOT EXISTS shop (name TEXT NOT NULL)');
database.exec('CREATE TABLE IF NOT EXISTS note (id INTEGER PRIMARY KEY, written_at TEXT NOT NULL)');
database.run("INSERT INTO shop SELECT 'Corner Shop' WHERE NOT EXISTS (SELECT 1 FROM shop)");

parentPort?.on('message', ({ id, addNote }: SlipRequest) => {
  if (addNote) database.run('INSERT INTO note (written_at) VALUES (?)', [new Date().toISOString()]);
  const slip = database.get<SlipReply['slip']>('SELECT name AS shop, (SELECT count(*) FROM note) AS notes FROM shop');
  if (slip) parentPort?.postMessage({ id, slip } satisfies SlipReply);
});
