// The search for a customer: who matches the typed text, and which row the arrow keys have marked.

import type { Log } from '../../../contracts/log.ts';
import type { Customer } from '../../../rules/shop/customers/customerRecord.ts';
import type { CustomerCalls } from '../../base/api/customers.ts';
import { createView, type Shown } from '../../base/desk.ts';
import type { CustomerSearch } from './customerSearch.ts';

export interface PickView {
  readonly customers: readonly Customer[];
  readonly state: 'loading' | 'ready' | 'failed';
  readonly search: string;
  /** The customers that were found. Null before them stands for the choice of no customer, where that is possible. */
  readonly rows: readonly (Customer | null)[];
  /** The index of the marked row; -1 for none. */
  readonly marked: number;
}

export interface PickDesk extends Shown<PickView> {
  /** Takes a newer list from the screen. The marked customer stays marked, so that Enter still takes him. */
  take(customers: readonly Customer[]): void;
  /** Loads the list here, and then marks `changed`, if it is given. */
  load(changed?: Customer): Promise<void>;
  type(search: string): void;
  /** Moves the mark by one row, and from either end to the other. */
  move(by: 1 | -1): void;
}

export interface PickDeskDeps {
  readonly calls: Pick<CustomerCalls, 'listCustomers'>;
  readonly log: Log;
  readonly searchIn: (customers: readonly Customer[]) => CustomerSearch;
  /** Whether no customer at all is a choice too. */
  readonly withNobody: boolean;
  /** The customer who is chosen already. */
  readonly current: Customer | null;
}

export const isSameCustomer = (one: Customer | null, other: Customer | null): boolean =>
  one === other ||
  Boolean(one && other && ((one.uuid && one.uuid === other.uuid) || (one.serverId && one.serverId === other.serverId)));

export function createPickDesk({ calls, log, searchIn, withNobody, current }: PickDeskDeps): PickDesk {
  const nobody = withNobody ? [null] : [];
  const { change, view, ...shown } = createView<PickView>({
    customers: [],
    state: 'loading',
    search: '',
    rows: nobody,
    marked: -1,
  });
  let find = searchIn([]);
  let lookedFor = current;
  let readings = 0; // counts the requests: only the answer to the latest one is used

  /** Enter takes the marked row. So while nothing is typed, only the customer who was chosen before may be marked. */
  function look(search: string, isNewList = false): void {
    const found = find(search);
    const rows = [...nobody, ...found];
    const isTyped = search.trim() !== '';
    const firstFound = isTyped && found.length > 0 ? nobody.length : -1;
    const isKept = !isTyped || (isNewList && lookedFor !== null);
    const known = isKept ? rows.findIndex((customer) => isSameCustomer(lookedFor, customer)) : -1;
    change({ search, rows, marked: known < 0 ? firstFound : known });
  }

  function list(customers: readonly Customer[], search: string): void {
    readings += 1;
    find = searchIn(customers);
    change({ customers, state: 'ready' });
    look(search, true);
  }

  async function load(changed?: Customer): Promise<void> {
    const reading = ++readings;
    lookedFor = changed ?? lookedFor;
    change({ state: 'loading' });
    try {
      const customers = await calls.listCustomers();
      if (reading === readings) list(customers, view().search);
    } catch (error) {
      log('customers.notRead', { error: String(error) });
      if (reading !== readings) return;
      list([], view().search);
      change({ state: 'failed' });
    }
  }

  return Object.freeze<PickDesk>({
    ...shown,
    view,
    take(customers) {
      const { rows, marked, search } = view();
      const held = rows[marked];
      list(customers, search);
      const at = held === undefined ? -1 : view().rows.findIndex((customer) => isSameCustomer(held, customer));
      if (at >= 0) change({ marked: at });
    },
    load,
    type(search) {
      look(search);
      if (view().state === 'failed') load();
    },
    move(by) {
      const { rows, marked } = view();
      if (rows.length > 0) change({ marked: marked < 0 ? 0 : (marked + by + rows.length) % rows.length });
    },
  });
}
