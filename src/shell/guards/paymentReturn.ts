// Payments that are completed in the system's browser. The till is not told when the user has paid there, so it remembers the
// gateway pages that the server has named, and asks as soon as the user returns to the window.

import { APP_ORIGIN } from '../../contracts/channels.ts';
import type { Clock } from '../../contracts/clock.ts';
import type { Log } from '../../contracts/log.ts';
import type { DesktopRequest, RouterReply } from '../../contracts/requests.ts';
import { isLoopbackOrigin } from '../../core/config/addresses.ts';
import type { Dialogs, PageWindow } from '../../platform/index.ts';
import { pathOf } from '../../rules/routes/matchRoute.ts';
import { isRecord, type JsonRecord } from '../../rules/values.ts';
import { plainUrl } from './addressKinds.ts';

export interface PendingPayment {
  readonly paymentId: string;
  /** The fragment that makes the page show the payment's result. */
  readonly hash: string;
  readonly paymentUrl: string;
  /** Epoch ms of the reply that started it. */
  readonly at: number;
}

export interface PaymentReturnDeps {
  readonly dialogs: Pick<Dialogs, 'box'>;
  readonly appWindow: () => PageWindow | null;
  readonly clock: Clock;
  readonly log: Log;
}

export interface PaymentReturn {
  /** Called after every request of a page, before the page has its reply and can open the gateway. */
  remember(request: Pick<DesktopRequest, 'method' | 'url'>, reply: RouterReply): void;
  /** The gateway pages that may open now. */
  pages(): string[];
  /** Called when the user has one of these pages open in his browser. */
  opened(address: string): void;
  /** Called whenever the app window gets the focus. Never fails. */
  askPaymentReturn(): Promise<void>;
}

export const PAYMENT_SESSION_TTL_MS = 30 * 60_000;
const PAYMENT_ASK_QUIET_MS = 2000; // a closing box returns the focus, which must not ask again
const PAYMENTS_KEPT = 5;

/** By the path of the request, in lower case: the fragment of the page that shows the result. */
const PAYMENT_SESSION_ROUTES: ReadonlyMap<string, string> = new Map([['/v1/pay/whatsapprecharge', 'whatsapp-payment-result']]);

const PAYMENT_ID = /^[A-Za-z0-9_-]{1,64}$/;
const NOT_YET = 0;
const PAID = 1;

export function paymentSessionOf(
  { method, url }: Pick<DesktopRequest, 'method' | 'url'>,
  reply: RouterReply,
  now: number,
): PendingPayment | null {
  const hash = method.toUpperCase() === 'POST' ? PAYMENT_SESSION_ROUTES.get(pathOf(url).toLowerCase()) : undefined;
  if (hash === undefined || !reply.ok || !isRecord(reply.data)) return null;
  const { data } = reply;
  const source = data.paymentUrl || data.paymentId || data.paymentID ? data : data.data;
  if (!isRecord(source)) return null;
  const paymentId = String(source.paymentId ?? source.paymentID ?? source.PaymentId ?? '');
  const page = gatewayPage(source);
  return PAYMENT_ID.test(paymentId) && page !== null ? { paymentId, hash, paymentUrl: page, at: now } : null;
}

function gatewayPage(source: JsonRecord): string | null {
  const url = plainUrl(String(source.paymentUrl || source.PaymentUrl || ''));
  return url && (url.protocol === 'https:' || isLoopbackOrigin(url.href)) ? url.href : null;
}

export function paymentResultUrl({ paymentId, hash }: Pick<PendingPayment, 'paymentId' | 'hash'>): string {
  return `${APP_ORIGIN}/index.html?paymentID=${encodeURIComponent(paymentId)}#${hash}`;
}

export function createPaymentReturn({ dialogs, appWindow, clock, log }: PaymentReturnDeps): PaymentReturn {
  let payments: readonly PendingPayment[] = []; // the oldest first
  const inBrowser = new WeakSet<PendingPayment>();
  let asking = false;
  let askedAt = Number.NEGATIVE_INFINITY; // monotonic ms at which the last question closed

  const livePayments = () => {
    const now = clock.elapsed();
    return payments.filter(({ at }) => now - at <= PAYMENT_SESSION_TTL_MS);
  };

  async function askPaymentReturn(): Promise<void> {
    const window = appWindow();
    if (asking || !window || clock.elapsed() - askedAt < PAYMENT_ASK_QUIET_MS) return;
    payments = livePayments();
    const payment = payments.find((candidate) => inBrowser.has(candidate));
    if (!payment) return;
    asking = true;
    try {
      const answer = await dialogs.box(window, {
        type: 'question',
        message: 'Did you finish the payment in your browser?',
        detail: 'The app checks the payment with the server.',
        buttons: ['Not yet', 'I have paid - check status', 'I did not pay'],
        defaultId: PAID,
        cancelId: NOT_YET,
      });
      if (answer === NOT_YET) return;
      payments = payments.filter((other) => other !== payment);
      if (answer === PAID && !window.gone) await window.load(paymentResultUrl(payment));
    } catch (error) {
      log('payment-question-failed', { error: String(error) });
    } finally {
      asking = false;
      askedAt = clock.elapsed();
    }
  }

  return Object.freeze<PaymentReturn>({
    remember(request, reply) {
      const payment = paymentSessionOf(request, reply, clock.elapsed());
      if (!payment) return;
      payments = [...livePayments().filter(({ paymentId }) => paymentId !== payment.paymentId), payment].slice(-PAYMENTS_KEPT);
    },
    pages: () => livePayments().map(({ paymentUrl }) => paymentUrl),
    opened(address) {
      const payment = livePayments().find(({ paymentUrl }) => paymentUrl === address);
      if (payment) inBrowser.add(payment);
    },
    askPaymentReturn,
  });
}
