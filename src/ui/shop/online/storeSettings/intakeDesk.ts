// How the store takes orders, while it is being set. The inbox pauses the store by the same settings, and another till may have them open:
// so they are read once more before they are saved, and only what was changed here is laid over them.

import type { Log } from '../../../../contracts/log.ts';
import type { IntakeSettings } from '../../../../rules/shop/online/intakeRecord.ts';
import { changedFields } from '../../../base/changedFields.ts';
import { createView } from '../../../base/desk.ts';
import type { Said } from '../../../base/said.ts';
import type { Shop } from '../../../base/shop.ts';
import { onlineOrdersSaid } from '../../../locales/features/onlineOrders.ts';
import { isOrderServerNotReady, type OnlineOrderIntakeSettings, validateOrderIntake } from '../intakeSettings.ts';
import { onlineOrderRefusal } from '../orderSteps.ts';

export interface IntakeView {
  /** As it is set here. Null until it was read: nothing can be saved over what nobody has seen. */
  readonly intake: OnlineOrderIntakeSettings | null;
  readonly isChanged: boolean;
  /** The shop has done its part, the server hasn't. */
  readonly isServerNotReady: boolean;
  readonly isSaving: boolean;
  readonly isTesting: boolean;
  readonly problem: Said | null;
}

export interface IntakeDeps {
  readonly calls: { readonly onlineOrders: Shop['calls']['onlineOrders'] };
  readonly events: Shop['events'];
  readonly log: Log;
}

const NEED_ONE = onlineOrdersSaid('orderTypesNeedOne');

const intakeOf = ({ takeOrders, allowPickup, allowDineIn, allowDelivery, pauseMessage }: IntakeSettings) => ({
  takeOrders,
  allowPickup,
  allowDineIn,
  allowDelivery: allowDelivery === true,
  pauseMessage,
});

export function createIntakeDesk({ calls: { onlineOrders }, events, log }: IntakeDeps) {
  let saved: OnlineOrderIntakeSettings | null = null; // as the server had it last
  const { change, ...shown } = createView<IntakeView>({
    intake: null,
    isChanged: false,
    isServerNotReady: false,
    isSaving: false,
    isTesting: false,
    problem: null,
  });

  const show = (intake: OnlineOrderIntakeSettings) =>
    change({ intake, isChanged: saved !== null && Object.keys(changedFields(saved, intake)).length > 0 });

  async function read(): Promise<OnlineOrderIntakeSettings> {
    const settings = await onlineOrders.getOnlineOrderSettings();
    if (!settings) throw new Error('The answer holds no settings');
    change({ isServerNotReady: isOrderServerNotReady(settings) });
    return intakeOf(settings);
  }

  async function load(): Promise<void> {
    change({ problem: null });
    try {
      saved = await read();
      show(saved);
    } catch (error) {
      log('onlineOrders.settingsNotRead', { error: String(error) });
      change({ problem: onlineOrderRefusal(error, onlineOrders.serverNow(), 'errLoad') });
    }
  }

  function refuse(problem: Said): false {
    change({ problem });
    return false;
  }

  return Object.freeze({
    ...shown,
    open() {
      void load();
      return () => undefined;
    },
    load,
    set(changes: Partial<OnlineOrderIntakeSettings>): void {
      const { intake } = shown.view();
      if (intake) show({ ...intake, ...changes });
    },
    /** True when it is saved. */
    async save(): Promise<boolean> {
      const { intake, isSaving } = shown.view();
      if (!intake || !saved || isSaving) return false;
      if (!validateOrderIntake(intake)) return refuse(NEED_ONE);
      const changes = changedFields(saved, intake);
      change({ isSaving: true, problem: null });
      try {
        const now = await read();
        const next = { ...now, ...changes };
        const body = validateOrderIntake(next);
        if (!body) {
          saved = now; // the other kinds were switched off elsewhere; now it can be seen
          show(next);
          return refuse(NEED_ONE);
        }
        await onlineOrders.saveOnlineOrderSettings(body);
        saved = { ...next, ...body };
        show({ ...saved, ...changedFields(intake, shown.view().intake ?? intake) }); // what was set meanwhile stays
        events.emit('zelmar:online-orders-poke', { settings: true });
        return true;
      } catch (error) {
        log('onlineOrders.settingsNotSaved', { error: String(error) });
        return refuse(onlineOrderRefusal(error, onlineOrders.serverNow()));
      } finally {
        change({ isSaving: false });
      }
    },
    /** What came of it. */
    async sendTestOrder(): Promise<{ readonly isSent: boolean; readonly said: Said }> {
      change({ isTesting: true });
      try {
        await onlineOrders.sendTestOnlineOrder();
        events.emit('zelmar:online-orders-poke', { settings: false });
        return { isSent: true, said: onlineOrdersSaid('testOrderSent') };
      } catch (error) {
        return { isSent: false, said: onlineOrderRefusal(error, onlineOrders.serverNow()) };
      } finally {
        change({ isTesting: false });
      }
    },
    closeProblem: () => change({ problem: null }),
  });
}
