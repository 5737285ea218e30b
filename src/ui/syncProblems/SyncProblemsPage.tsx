// The page shows the overall state in one sentence, then the items that need a person, then those that upload by themselves. Items with the
// same state are grouped under one heading, so that each row only says what is special about it.

import { useState, useSyncExternalStore } from 'react';
import { OutboxStatus } from '../../contracts/outbox.ts';
import { ProblemState, type ShownProblemsList } from '../../contracts/syncProblems.ts';
import type { SyncProblemsKey } from '../locales/syncProblems/english.ts';
import { canSendAgain, type Desk } from './desk.ts';
import { headlineOf } from './headline.ts';
import { ProblemRow, type ShownItem } from './ProblemRow.tsx';
import type { Words } from './words.ts';

interface PageProps {
  readonly desk: Desk;
  readonly words: Words;
  readonly language: string;
}

interface Section {
  readonly title: SyncProblemsKey;
  readonly states: readonly ProblemState[];
  readonly tone: 'refused' | 'look' | 'waiting';
}

const SECTIONS: readonly Section[] = [
  { title: 'chipRejected', states: [ProblemState.Rejected], tone: 'refused' },
  { title: 'chipProblem', states: [ProblemState.Problem], tone: 'look' },
  { title: 'chipNotUploaded', states: [ProblemState.Temporary, ProblemState.NotUploaded], tone: 'look' },
  { title: 'chipSignIn', states: [ProblemState.SignIn], tone: 'look' },
  { title: 'chipWaiting', states: [ProblemState.Waiting], tone: 'waiting' },
];

type Filter = 'filterAll' | 'filterRejected' | 'filterNotUploaded';
const FILTERS: Readonly<Record<Filter, (item: ShownItem) => boolean>> = {
  filterAll: () => true,
  filterRejected: ({ state }) => state === ProblemState.Rejected,
  filterNotUploaded: ({ state, status }) => state !== ProblemState.Rejected && status !== OutboxStatus.Done,
};
const FILTER_NAMES = Object.keys(FILTERS) as Filter[];

export function SyncProblemsPage({ desk, words, language }: PageProps) {
  const { list, failed, note, busy } = useSyncExternalStore(desk.subscribe, desk.view);
  const headline = list && headlineOf(list, language);
  const isOver = headline?.tone === 'safe' && note !== null && 'key' in note && note.key === 'retrying';
  return (
    <main aria-busy={busy}>
      <header>
        <div className="standing" data-tone={headline?.tone}>
          <h1>{words('title')}</h1>
          <p className="headline">{headline?.text ?? (failed ? '' : words('loading'))}</p>
          <p className="promise">{words('subtitle')}</p>
        </div>
        <div className="actions">
          <button type="button" disabled={busy} onClick={desk.refresh}>
            {words('refresh')}
          </button>
          <button type="button" disabled={busy || !list?.items.length} onClick={desk.save}>
            {words('export')}
          </button>
          <button
            type="button"
            className="main"
            disabled={busy || !list?.items.some(canSendAgain)}
            onClick={() => desk.retry(list?.items.filter(canSendAgain) ?? [])}
          >
            {words('retryAll')}
          </button>
        </div>
      </header>
      <p className="note" role="status">
        {failed ? words.noted(failed) : note && !isOver && words.noted(note)}
      </p>
      {list && (list.items.length > 0 ? <Items list={list} desk={desk} words={words} busy={busy} /> : <Nothing words={words} />)}
    </main>
  );
}

function Nothing({ words }: { readonly words: Words }) {
  return <p className="nothing">{words('empty')}</p>;
}

interface ItemsProps {
  readonly list: ShownProblemsList;
  readonly desk: Desk;
  readonly words: Words;
  readonly busy: boolean;
}

function Items({ list, desk, words, busy }: ItemsProps) {
  const [filter, setFilter] = useState<Filter>('filterAll');
  const [marked, setMarked] = useState<ReadonlySet<number>>(new Set());
  const chosen = list.items.filter(({ id, canDiscard }) => canDiscard && marked.has(id)).map(({ id }) => id);
  const counts = FILTER_NAMES.map((name) => list.items.filter(FILTERS[name]).length);
  const isMixed = counts[1] !== 0 && counts[2] !== 0;
  const shown = isMixed ? list.items.filter(FILTERS[filter]) : list.items;

  const mark = (id: number, isMarked: boolean) => {
    const next = new Set(marked);
    if (isMarked) next.add(id);
    else next.delete(id);
    setMarked(next);
  };

  return (
    <>
      {isMixed && (
        <nav>
          {FILTER_NAMES.map((name, index) => (
            <button type="button" key={name} aria-pressed={name === filter} onClick={() => setFilter(name)}>
              {words(name)} <span>{counts[index]}</span>
            </button>
          ))}
        </nav>
      )}
      {SECTIONS.map(({ title, states, tone }) => {
        const items = shown.filter(({ state }) => states.includes(state));
        if (items.length === 0) return null;
        return (
          <section key={title} data-tone={tone}>
            <div className="heading">
              <h2>{words(title)}</h2>
              {tone === 'refused' && <p>{words('rejectedHelp')}</p>}
              {tone === 'refused' && list.canDiscard && (
                <button type="button" disabled={busy || chosen.length === 0} onClick={() => desk.discard(chosen)}>
                  {words('discard')}
                </button>
              )}
            </div>
            <ul>
              {items.map((item) => (
                <ProblemRow key={item.id} item={item} isMarked={marked.has(item.id)} {...{ mark, desk, words, busy }} />
              ))}
            </ul>
          </section>
        );
      })}
    </>
  );
}
