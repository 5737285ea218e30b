// What the payment screen tells the cashier, in the language that it shows at that moment.

import { paymentText } from '../../../locales/features/payment.ts';
import type { Translate } from '../../../locales/translate.ts';
import type { TenderProblem } from './tenderPad.ts';

export type Said = (t: Translate) => string;

export const sayTenderProblem =
  (problem: TenderProblem): Said =>
  (t) =>
    problem === 'payment.confirmOnlineCustomer' ? paymentText(t, 'confirmOnlineCustomer') : t(problem);
