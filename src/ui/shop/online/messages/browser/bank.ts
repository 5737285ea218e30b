import { APP_ORIGIN } from '../../../../../contracts/channels.ts';
import { PAYMENT_RETURN_HASH } from '../../../../base/paymentReturn.ts';

/** The browser knows this page under a private address; the bank gets the program's. */
export const bankReturnUrl = (): string => APP_ORIGIN + location.pathname + PAYMENT_RETURN_HASH;

/** The program stops it and opens the page outside of the till. */
export const goToBank = (address: string): void => location.assign(address);
