// What an endpoint is: one row of the table that the API is made of. It gets a call that has passed the doors
// (access pair, token, permission) and answers with an envelope. It runs in one step, without a pause.

import type { Right } from '../../src/contracts/rights.ts';
import type { JsonRecord } from '../../src/rules/values.ts';
import type { UploadedFile } from '../http/uploadedFile.ts';
import type { Business, User } from '../state/records.ts';
import type { Author } from '../state/table.ts';

export interface Reply {
  readonly http?: number;
  readonly headers?: Readonly<Record<string, string>>;
  /** The envelope; bytes for a picture. */
  readonly body: JsonRecord | Uint8Array;
}

export interface Request<Body = JsonRecord> {
  readonly method: string;
  readonly path: string;
  readonly params: Readonly<Record<string, string>>;
  readonly query: URLSearchParams;
  readonly body: Body;
  /** What came with it; the body is empty then. */
  readonly file?: UploadedFile | null;
  /** The origin by which the request came; pictures must be on it, or the till won't fetch them. */
  readonly origin: string;
  /** The user's token, empty without one. */
  readonly token: string;
  /** The server's time of this call. */
  readonly at: number;
  /** Only for a refund under the fault `refundDiff`: how far its amount is off. */
  readonly refundDiff: number;
}

/** An endpoint that takes a record of the shop names it: `run({ body }: Call<ShiftRecord>)`. */
export interface Call<Body = JsonRecord> extends Request<Body> {
  readonly user: User;
  readonly business: Business;
  readonly author: Author;
}

/** The records that a fault can be aimed at. */
export type Entity = 'order' | 'refund' | 'customer' | 'shift' | 'cash' | 'ledger' | 'orderCode' | 'product';

interface Row {
  readonly method: 'GET' | 'POST' | 'PUT' | 'DELETE';
  /** Literal segments match in any letter case; ":name" takes one segment. */
  readonly pattern: string;
  readonly entity?: Entity;
}

export interface OpenEndpoint extends Row {
  /** Answered without a token. */
  readonly open: true;
  run(request: Request): Reply;
}

export interface TokenEndpoint extends Row {
  readonly open?: false;
  /** Any one of these permission codes admits the call. */
  readonly needs?: readonly Right[];
  run(call: Call): Reply;
}

export type Endpoint = OpenEndpoint | TokenEndpoint;
