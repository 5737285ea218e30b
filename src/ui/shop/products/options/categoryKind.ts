import type { CategoryRecord } from '../../../../contracts/records.ts';
import { text } from '../../../../rules/values.ts';
import { DEFAULT_COLOUR } from '../../../base/choices/serverCodes.ts';
import { type FormProblem, OPTION_NAME_MAX, type OptionForm, type OptionKind } from './optionKind.ts';

export interface CategoryForm extends OptionForm {
  /** As it is stored, also when it is none that can be chosen. */
  readonly color: string;
}

function problemsOf({ name }: CategoryForm): readonly FormProblem[] {
  const count = name.trim().length;
  if (count === 0) return [{ field: 'name', key: 'catalog.categoryNameRequired' }];
  return count > OPTION_NAME_MAX ? [{ field: 'name', key: 'catalog.categoryNameMax64', params: { count } }] : [];
}

export const CATEGORY = Object.freeze<OptionKind<CategoryRecord, CategoryForm>>({
  callsOf: ({ listCategories, createCategory, updateCategory, deleteCategory }) => ({
    list: listCategories,
    create: createCategory,
    update: updateCategory,
    remove: deleteCategory,
  }),
  formOf: (row) => ({ name: text(row?.name) ?? '', color: text(row?.color) ?? DEFAULT_COLOUR }),
  problemsOf,
  restOf: ({ color }) => ({ color }),
  says: {
    created: 'catalog.categoryCreated',
    updated: 'catalog.categoryUpdated',
    deleted: 'catalog.categoryDeleted',
    notLoaded: 'catalog.failedLoadCategories',
    notCreated: 'catalog.failedCreateCategory',
    notUpdated: 'catalog.failedUpdateCategory',
    notDeleted: 'catalog.failedDeleteCategory',
  },
});
