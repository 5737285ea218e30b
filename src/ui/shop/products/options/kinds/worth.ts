// How much a discount takes off a bill, or an extra charge adds to it: a percentage or an amount.

import { laidOver } from '../../../../base/changedFields.ts';
import type { NamedForm } from '../../../../frame/lists/desk/formDesk.ts';

export interface WorthForm extends NamedForm {
  readonly type: number;
  /** As typed. */
  readonly value: string;
}

export const worthLaidOver = <Form extends WorthForm>(typed: Form, before: Form, now: Form): Form =>
  laidOver(typed, before, now, [['type', 'value']]);
