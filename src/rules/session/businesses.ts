import { idParam, type JsonRecord, recordsOf } from '../values.ts';

/** A shop in which an account may work. */
export type Business = Readonly<{
  businessId: number;
  businessName: string;
  /** True for the business that the user chose last. */
  selected: boolean;
}>;

const readBusiness = (record: JsonRecord): Business => ({
  ...record, // the till stores all fields that the server sent
  businessId: Number(record.businessId),
  businessName: String(record.businessName ?? ''),
  selected: record.selected === true,
});

export const readBusinesses = (list: unknown): readonly Business[] =>
  recordsOf(list)
    .filter(({ businessId }) => (idParam(businessId) ?? 0) > 0)
    .map(readBusiness);
