// The sentence at the top that tells how things stand: first the items that need a person, then those that upload by themselves.

import { EntityType, OutboxStatus } from '../../contracts/outbox.ts';
import { type ProblemItem, ProblemState, type ProblemsList } from '../../contracts/syncProblems.ts';
import type { UnsentKinds } from '../../contracts/syncStatus.ts';
import { createKindsSentence, type KindsTemplate } from '../base/status/unsentKinds.ts';
import { catalogText } from '../locales/catalogText.ts';
import { fillPlaceholders, withOneSuffix } from '../locales/fillText.ts';
import { syncProblemsStrings } from '../locales/syncProblems/catalog.ts';

export interface Headline {
  /** `look`: somebody has to do something. */
  readonly tone: 'safe' | 'waiting' | 'look';
  readonly text: string;
}

const KIND_OF_TYPE: Partial<Record<EntityType, keyof UnsentKinds>> = {
  [EntityType.Order]: 'bills',
  [EntityType.Refund]: 'refunds',
  [EntityType.Cash]: 'cash',
};

const TEMPLATE: Readonly<Record<'frozen' | 'rejected' | 'alarm' | 'waiting', KindsTemplate>> = {
  frozen: 'frozenWhat',
  rejected: 'rejectedWhat',
  alarm: 'alarmWhat',
  waiting: 'waitingWhat',
};

const kindsSentence = createKindsSentence(syncProblemsStrings);

/** A record counts once, however many of its changes wait. */
function kindsOf(items: readonly ProblemItem[]): UnsentKinds {
  const kinds = { bills: 0, refunds: 0, cash: 0, other: 0 };
  const records = new Map(items.map(({ entityType, entityUuid }) => [`${entityType} ${entityUuid}`, entityType]));
  for (const type of records.values()) kinds[KIND_OF_TYPE[type] ?? 'other'] += 1;
  return kinds;
}

export function headlineOf({ items, summary }: Pick<ProblemsList, 'items' | 'summary'>, language: string): Headline {
  const unsent = items.filter(({ status }) => status !== OutboxStatus.Done);
  const refused = unsent.filter(({ status, state }) => status === OutboxStatus.Conflict && state !== ProblemState.Temporary);
  const late = unsent.filter(({ alarm, state }) => alarm || state === ProblemState.Temporary);

  const sentence = (key: keyof typeof TEMPLATE, counted: readonly ProblemItem[]): string => {
    const unsentKinds = kindsOf(counted);
    const told = kindsSentence({ ...NO_STATUS, unsentKinds }, language, TEMPLATE[key]);
    const r = refused.length;
    if (told !== '') return fillPlaceholders(told, { r });
    const { bills } = unsentKinds;
    return catalogText(syncProblemsStrings, language, withOneSuffix(key, bills), { n: bills, r });
  };

  if (unsent.length === 0) return { tone: 'safe', text: catalogText(syncProblemsStrings, language, 'allUploaded') };
  if (summary.frozen) return { tone: 'look', text: sentence('frozen', unsent) };
  if (refused.length > 0) return { tone: 'look', text: sentence('rejected', unsent) };
  if (late.length > 0) return { tone: 'look', text: sentence('alarm', late) };
  return { tone: 'waiting', text: sentence('waiting', unsent) };
}

/** `kindsSentence` expects a complete status, but only reads the counts by kind. */
const NO_STATUS = {
  state: 'Idle',
  unsent: 0,
  conflicts: 0,
  oldestUnsentAt: null,
  nextRetryAt: null,
  pushEnabled: false,
  apiOrigin: '',
} as const;
