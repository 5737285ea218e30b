// Answers the requests of the Sync problems window. Two replies carry the exported document, which is for the main process: it
// writes the file and tells the page only its name.

import { systemClock } from '../../contracts/clock.ts';
import { ApiErrorType, type ErrorReply, makeApiErrorShape, type OkReply } from '../../contracts/requests.ts';
import type { StorageDriver } from '../../contracts/storageDriver.ts';
import { ok } from '../../rules/routes/replies.ts';
import { ianaZoneOf, zoneOfSettings } from '../../rules/session/timeZones.ts';
import { type JsonRecord, recordOf } from '../../rules/values.ts';
import { createEntityRepo } from '../db/records/entityRepo.ts';
import { settingValueOf } from '../db/records/settings.ts';
import { quietly } from '../quietly.ts';
import type { ActionHandler, ActionHandlers } from '../session/workerServices.ts';
import { exportFileName } from './problemExport.ts';
import { DiscardRefusal, type ProblemRefusal, UseExistingRefusal } from './requestedRows.ts';
import { createSyncProblemsService, type SyncProblemsDeps, type SyncProblemsService } from './service.ts';

export interface SyncProblemsHandlersDeps extends SyncProblemsDeps {
  readonly driver: StorageDriver;
  /** Starts an upload now, also during the server's wait. */
  readonly kick?: () => unknown;
  /** The business's time zone, as stored at the sign-in. */
  readonly timeZone?: () => string | null | undefined;
  readonly appVersion?: string | null;
}

export interface SyncProblemsHandlers {
  readonly service: SyncProblemsService;
  readonly desktopHandlers: ActionHandlers;
  /** Run only after the user confirmed and the permission was checked. */
  readonly destructiveHandlers: ActionHandlers;
}

const RefusalText: Readonly<Record<ProblemRefusal, string>> = Object.freeze({
  [DiscardRefusal.NO_SESSION]: 'Please sign in first.',
  [DiscardRefusal.NO_ROWS]: 'Choose the items first.',
  [DiscardRefusal.NOT_FOUND]: 'This item is no longer waiting. The list is refreshed.',
  [DiscardRefusal.OTHER_BUSINESS]: 'These items belong to another business. Sign in to that business to change them.',
  [DiscardRefusal.NOT_ALLOWED]: 'You do not have permission to do this. Please ask the business owner.',
  [DiscardRefusal.NOT_REFUSED]: 'Only items the server rejected can be discarded. The others upload by themselves.',
  [DiscardRefusal.BAD_TOKEN]: 'Please export the items again before discarding.',
  [DiscardRefusal.CHANGED]: 'These items changed meanwhile. Nothing was discarded. Please try again.',
  [UseExistingRefusal.NOT_CUSTOMER]: 'Only a new customer the server rejected can use the existing customer.',
  [UseExistingRefusal.NO_MATCH]: 'No customer with this mobile number is on this computer yet. Click Sync now, then try again.',
});

const EXPORT_PREFIX = 'sync-problems';
const ZONE_SETTINGS = ['GENERAL.TIMEZONEID', 'GENERAL.TIMEZONENAME'];

function refusal(code: ProblemRefusal): ErrorReply {
  const message = RefusalText[code];
  return { ok: false, error: makeApiErrorShape(message, ApiErrorType.BUSINESS_ERROR, { code: `SYNC_PROBLEMS_${code}` }) };
}

const forMain = (data: JsonRecord): OkReply => ({ ok: true, data, meta: { source: 'local', mainOnly: true } });

/** "05 Jan, 02:30 pm" in the zone, or in UTC when there is none. */
function displayTimeFormatter(zone: unknown): (ms: number) => string {
  const format = new Intl.DateTimeFormat('en-IN', {
    timeZone: ianaZoneOf(zone) ?? 'UTC',
    day: '2-digit',
    month: 'short',
    hour: '2-digit',
    minute: '2-digit',
    hour12: true,
  });
  return (ms) => (Number.isFinite(ms) && ms > 0 ? format.format(ms) : '');
}

/** Some businesses have their zone only as a number, among the settings. */
function pulledZoneOf(driver: StorageDriver, businessId: number): string | null {
  const settings = quietly(() => {
    const repo = createEntityRepo(driver);
    return ZONE_SETTINGS.map((name) => ({ name, value: settingValueOf(repo, businessId, name) }));
  });
  return zoneOfSettings(settings);
}

export function createSyncProblemsHandlers(deps: SyncProblemsHandlersDeps): SyncProblemsHandlers {
  const { driver, clock = systemClock, kick, timeZone, appVersion } = deps;
  const service = createSyncProblemsService(driver, deps);
  // The uploads also start by themselves, so a failure here only costs time.
  const upload = () => void quietly(() => kick?.());

  const listSyncProblems: ActionHandler = (_request, session) => {
    if (!session) return refusal(DiscardRefusal.NO_SESSION);
    const list = service.list(session);
    const kept = quietly(() => ianaZoneOf(timeZone?.()));
    const timeText = displayTimeFormatter(kept ?? pulledZoneOf(driver, session.businessId));
    return ok({ ...list, items: list.items.map((item) => ({ ...item, createdAtText: timeText(item.createdAt) })) });
  };

  const retrySyncProblems: ActionHandler = ({ data }, session) => {
    const result = service.retry(session, fieldsOf(data).ids);
    if (!result.ok) return refusal(result.code);
    if (result.retried > 0) upload();
    return ok({ retried: result.retried });
  };

  const replaceCustomer: ActionHandler = ({ data }, session) => {
    const result = service.useExisting(session, fieldsOf(data).id);
    if (!result.ok) return refusal(result.code);
    upload();
    return ok({ remapped: result.remapped, customer: result.customer });
  };

  const exportSyncProblems: ActionHandler = ({ data }, session) => {
    if (!session) return refusal(DiscardRefusal.NO_SESSION);
    const doc = service.exportDoc(session, fieldsOf(data).ids, { appVersion });
    return forMain({ phase: 'save', doc, fileName: exportFileName(session.businessId, clock.now(), EXPORT_PREFIX) });
  };

  const discardUnsent: ActionHandler = ({ data }, session) => {
    const { commitToken, exportFile, ids } = fieldsOf(data);
    if (typeof commitToken !== 'string') {
      const prepared = service.prepareDiscard(session, ids, { appVersion });
      if (!prepared.ok) return refusal(prepared.code);
      const { token, doc, fileName } = prepared;
      return forMain({ phase: 'export', token, doc, fileName, ids: prepared.ids });
    }
    const result = service.commitDiscard(session, commitToken, {
      exportFile: typeof exportFile === 'string' ? exportFile : null,
    });
    if (!result.ok) return refusal(result.code);
    upload(); // also tells every screen the new count
    return ok({ phase: 'done', discarded: result.discarded, ids: result.ids });
  };

  return Object.freeze({
    service,
    desktopHandlers: Object.freeze({ listSyncProblems, retrySyncProblems, useExistingCustomer: replaceCustomer }),
    destructiveHandlers: Object.freeze({ exportSyncProblems, discardUnsent }),
  });
}

function fieldsOf(data: unknown): JsonRecord {
  return recordOf(data);
}
