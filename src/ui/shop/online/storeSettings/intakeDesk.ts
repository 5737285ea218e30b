// The settings for taking orders, while they are being changed. Pausing the store in the inbox changes the same settings, and another till
// may have them open. So they are read again before they are saved, and only the changes made here are laid over them.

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
  /** The settings with the changes made here. Null until they have loaded: nobody may save over settings that he has not seen. */
  readonly intake: OnlineOrderIntakeSettings | null;
  readonly isChanged: boolean;
  /** True when the shop has done its part, but the server is not ready for orders. */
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
  let saved: OnlineOrderIntakeSettings | null = null; // the latest version that the server had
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
    /** Resolves to true when it is saved. */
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
          saved = now; // the other kinds were switched off elsewhere, and the screen shows that now
          show(next);
          return refuse(NEED_ONE);
        }
        await onlineOrders.saveOnlineOrderSettings(body);
        saved = { ...next, ...body };
        show({ ...saved, ...changedFields(intake, shown.view().intake ?? intake) }); // keep what was changed during the save
        events.emit('zelmar:online-orders-poke', { settings: true });
        return true;
      } catch (error) {
        log('onlineOrders.settingsNotSaved', { error: String(error) });
        return refuse(onlineOrderRefusal(error, onlineOrders.serverNow()));
      } finally {
        change({ isSaving: false });
      }
    },
    /** Resolves to the message about the result. */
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
