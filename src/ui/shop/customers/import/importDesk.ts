// Imports customers in three steps: choose a file, check what would become of each row, save the rows that are ready. The server reads and
// checks the file; this desk only stops what the server would refuse anyway.

import type { Log } from '../../../../contracts/log.ts';
import type { ImportPreview, ImportSaved } from '../../../../rules/shop/customers/importRecord.ts';
import type { ApiFile } from '../../../base/api/uploadFile.ts';
import { createView, type Shown } from '../../../base/desk.ts';
import type { Shop } from '../../../base/shop.ts';
import {
  IMPORT_MAX_MB,
  type ImportFilter,
  type ImportRefusal,
  importFileKind,
  importRefusalOf,
  importRowsToSave,
} from './importRows.ts';

export interface ChosenFile extends ApiFile {
  readonly size: number;
}

export interface ImportView {
  readonly step: 'upload' | 'preview' | 'done';
  readonly isBusy: boolean;
  readonly problem: ImportRefusal | null;
  readonly fileName: string;
  readonly preview: ImportPreview;
  readonly filter: ImportFilter;
  readonly saved: ImportSaved;
  /** The customers that were added since the dialog was opened, from all files. */
  readonly added: number;
}

export interface ImportDeps {
  readonly calls: Pick<Shop['calls'], 'customers'>;
  readonly log: Log;
}

export interface ImportDesk extends Shown<ImportView> {
  choose(file: ChosenFile): Promise<void>;
  filter(filter: ImportFilter): void;
  save(): Promise<void>;
  /** Returns to the first step, with nothing left of the last file. */
  startAgain(): void;
}

const MAX_BYTES = IMPORT_MAX_MB * 1024 * 1024;

const START: ImportView = Object.freeze({
  step: 'upload',
  isBusy: false,
  problem: null,
  fileName: '',
  preview: { rows: [], decimals: 2 },
  filter: 'all',
  saved: { added: 0, withCredit: 0, exists: 0, errors: 0, rows: [] },
  added: 0,
});

export function createImportDesk({ calls, log }: ImportDeps): ImportDesk {
  const { previewCustomerImport, saveCustomerImport } = calls.customers;
  const { view, subscribe, change } = createView(START);

  return Object.freeze<ImportDesk>({
    view,
    subscribe,
    async choose(file) {
      if (view().isBusy) return;
      if (importFileKind(file.name) === null) return change({ problem: 'customerImport.refusal.wrongFileType' });
      if (file.size > MAX_BYTES) return change({ problem: 'customerImport.refusal.tooLarge' });
      change({ problem: null, fileName: file.name, isBusy: true });
      try {
        const preview = await previewCustomerImport(file);
        change({ preview, filter: 'all', step: 'preview' });
      } catch (error) {
        log('customerImport.notRead', { error: String(error) });
        change({ problem: importRefusalOf(error, 'customerImport.readFailed') });
      } finally {
        change({ isBusy: false });
      }
    },
    filter: (filter) => change({ filter }),
    async save() {
      const { isBusy, preview } = view();
      const rows = importRowsToSave(preview.rows);
      if (isBusy || rows.length === 0) return;
      change({ problem: null, isBusy: true });
      try {
        const saved = await saveCustomerImport(rows);
        change({ saved, added: view().added + saved.added, step: 'done' });
      } catch (error) {
        log('customerImport.notSaved', { error: String(error) });
        change({ problem: importRefusalOf(error, 'customerImport.saveFailed') });
      } finally {
        change({ isBusy: false });
      }
    },
    startAgain: () => view().isBusy || change({ ...START, added: view().added }),
  });
}
