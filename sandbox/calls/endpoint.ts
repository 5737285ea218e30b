// An endpoint is one row of the table that makes up the API. It gets a call whose access pair, token and permission were already
// checked, and returns the API's envelope. It runs synchronously, so no other call comes between.

import type { Right } from '../../src/contracts/rights.ts';
import type { JsonRecord } from '../../src/rules/values.ts';
import type { UploadedFile } from '../http/uploadedFile.ts';
import type { Business, User } from '../state/records.ts';
import type { Author } from '../state/table.ts';

export interface Reply {
  readonly http?: number;
  readonly headers?: Readonly<Record<string, string>>;
  /** The envelope as JSON, or the bytes of a picture. */
  readonly body: JsonRecord | Uint8Array;
}

export interface Request<Body = JsonRecord> {
  readonly method: string;
  readonly path: string;
  readonly params: Readonly<Record<string, string>>;
  readonly query: URLSearchParams;
  readonly body: Body;
  /** The uploaded file; the body is empty then. */
  readonly file?: UploadedFile | null;
  /** The origin to which the request was sent; links to pictures must use it, or the till won't load them. */
  readonly origin: string;
  /** The user's token, empty without one. */
  readonly token: string;
  /** The server's time of this call. */
  readonly at: number;
  /** Only for a refund under the fault `refundDiff`: the error to put into its amount. */
  readonly refundDiff: number;
}

/** The type of the body can be given: `run({ body }: Call<ShiftRecord>)`. */
export interface Call<Body = JsonRecord> extends Request<Body> {
  readonly user: User;
  readonly business: Business;
  readonly author: Author;
}

/** The kinds of record that a fault can be limited to. */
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
