// A report as a file: the same rows as on the screen, in the same order.

import { isRecord, type JsonRecord, numberOf, recordOf, recordsOf } from '../../../src/rules/values.ts';
import { pdfOf } from '../../pdf.ts';
import { textOf } from '../../values.ts';
import { type Cell, WORKBOOK_TYPE, workbookOf } from '../../workbook.ts';
import type { Reply } from '../endpoint.ts';
import { success } from '../replies.ts';

const PDF = 1;
/** "netSalesExGst" → "Net Sales Ex Gst". */
const headOf = (field: string) => field.replace(/([A-Z])/g, ' $1').replace(/^./, (letter) => letter.toUpperCase());

const cellOf = (value: unknown): Cell => (typeof value === 'number' ? value : String(value ?? ''));

export function reportFile(pattern: string, reply: Reply, asked: JsonRecord): Reply {
  const report = recordOf(reply.body);
  if (report.code !== '0') return reply;
  const name = [pattern.split('/').at(-1), textOf(asked.fromDate), textOf(asked.toDate)].filter(Boolean).join('-');
  if (numberOf(asked.exportType) === PDF) {
    const content = Buffer.from(pdfOf(name)).toString('base64');
    return success({ content, contentType: 'application/pdf', fileName: `${name}.pdf` });
  }
  const listed = recordsOf(report.data);
  const rows = listed.length === 0 && isRecord(report.overview) ? [report.overview] : listed;
  const named = new Set(rows.flatMap(Object.keys)); // rows of different businesses may have different fields
  const fields = [...named].filter((field) => !rows.some((row) => Array.isArray(row[field]))); // lists don't fit into a cell
  const table = [fields.map(headOf), ...rows.map((row) => fields.map((field) => cellOf(row[field])))];
  return success({
    content: workbookOf(table).toString('base64'),
    contentType: WORKBOOK_TYPE,
    fileName: `${name}.xlsx`,
  });
}
