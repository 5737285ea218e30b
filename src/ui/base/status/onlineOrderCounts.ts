// How many online orders wait. Whoever watches them writes it here; menus and billing screens show it.

import { createView, type View } from '../desk.ts';

export interface OnlineOrderCounts {
  /** False: nobody watches them, so the rest says nothing. */
  readonly active: boolean;
  readonly waiting: number;
  /** The shop takes no orders for the moment. */
  readonly paused: boolean;
}

export type OnlineOrderCountStore = View<OnlineOrderCounts>;

export const createOnlineOrderCountStore = (): OnlineOrderCountStore =>
  createView<OnlineOrderCounts>({ active: false, waiting: 0, paused: false });
