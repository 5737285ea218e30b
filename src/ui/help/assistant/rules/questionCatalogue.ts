// The prepared questions, which show what the assistant can answer.

import { type JsonRecord, recordOf, recordsOf, text, trimmedTextOf, trimmedTextOrNull } from '../../../../rules/values.ts';
import { offersIn } from './answerView.ts';

export interface Question {
  readonly id: string;
  readonly text: string;
}

const MOST_CHIPS = 9;

function questionsIn(list: unknown): readonly Question[] {
  return recordsOf(list).flatMap((question) => {
    const [id, words] = [trimmedTextOrNull(question.id), text(question.text)];
    return id === null || words === null ? [] : { id, text: words };
  });
}

export type QuestionCatalogue = ReturnType<typeof buildQuestionCatalogue>;
export function buildQuestionCatalogue(told: JsonRecord) {
  const groups = recordsOf(told.groups)
    .map(({ group, title, questions }) => {
      const name = trimmedTextOf(group);
      return { group: name, title: text(title) ?? name, questions: questionsIn(questions) };
    })
    .filter(({ questions }) => questions.length > 0);
  const soon = recordOf(told.soon);
  const soonQuestions = questionsIn(soon.questions);
  const toldOr = (count: unknown, counted: number) => (typeof count === 'number' && Number.isFinite(count) ? count : counted);
  return {
    chips: offersIn(told.chips).slice(0, MOST_CHIPS),
    groups,
    /** Questions that can't be asked yet. */
    soon: { title: trimmedTextOf(soon.title), questions: soonQuestions },
    readyCount: toldOr(
      told.readyCount,
      groups.reduce((sum, { questions }) => sum + questions.length, 0),
    ),
    soonCount: toldOr(told.soonCount, soonQuestions.length),
    packName: text(told.packName) ?? text(told.pack) ?? '',
  };
}
