// One item: what it is, why it is here, and the one or two actions that may help. Its description comes from the data worker, in a language
// that may have another reading direction than the page.

import { OutboxStatus } from '../../contracts/outbox.ts';
import type { ShownProblemsList } from '../../contracts/syncProblems.ts';
import { type Desk, lacksRefusedCustomer } from './desk.ts';
import type { Words } from './words.ts';

export type ShownItem = ShownProblemsList['items'][number];

interface RowProps {
  readonly item: ShownItem;
  readonly isMarked: boolean;
  readonly mark: (id: number, isMarked: boolean) => void;
  readonly desk: Desk;
  readonly words: Words;
  readonly busy: boolean;
}

export function ProblemRow({ item, isMarked, mark, desk, words, busy }: RowProps) {
  const { id, label, amountText, text, waitsFor, createdAtText, attempts, canRetry, canDiscard, canUseExisting, status } = item;
  const isCustomerRefused = lacksRefusedCustomer(item);
  const tries = attempts > 0 && ` · ${words.counted('tries', attempts)}`;
  return (
    <li>
      {canDiscard && (
        <input
          type="checkbox"
          aria-label={words('select', { label })}
          checked={isMarked}
          onChange={(event) => mark(id, event.target.checked)}
        />
      )}
      <div className="item">
        <h3>
          <bdi>{label}</bdi>{' '}
          <small>
            <bdi>{createdAtText}</bdi>
            {tries}
          </small>
        </h3>
        <p>
          {waitsFor === null ? (
            <bdi>{text}</bdi>
          ) : (
            words(isCustomerRefused ? 'customerRefused' : 'uploadsAfter', { label: waitsFor })
          )}
        </p>
      </div>
      <span className="amount">{amountText}</span>
      <div className="actions">
        {canUseExisting && (
          <button type="button" disabled={busy} onClick={() => desk.replaceCustomer(item)}>
            {words('useExisting')}
          </button>
        )}
        <button type="button" hidden={!canRetry} disabled={busy} onClick={() => desk.retry([item])}>
          {words(isCustomerRefused ? 'bringBack' : status === OutboxStatus.Done ? 'seen' : 'retry')}
        </button>
      </div>
    </li>
  );
}
