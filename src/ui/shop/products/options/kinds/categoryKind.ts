import { type Category, readCategory } from '../../../../../rules/shop/products/optionRecords.ts';
import { DEFAULT_COLOUR } from '../../../../base/choices/serverCodes.ts';
import type { NamedForm } from '../../../../frame/lists/desk/formDesk.ts';
import type { FormProblem } from '../../../../frame/lists/desk/reasons.ts';
import { OPTION_NAME_MAX, type OptionKind } from './optionKind.ts';

export interface CategoryForm extends NamedForm {
  /** The stored colour, even when it is not one of those to choose from. */
  readonly color: string;
}

function problemsOf({ name }: CategoryForm): readonly FormProblem[] {
  const count = name.trim().length;
  if (count === 0) return [{ field: 'name', key: 'catalog.categoryNameRequired' }];
  return count > OPTION_NAME_MAX ? [{ field: 'name', key: 'catalog.categoryNameMax64', values: { count } }] : [];
}

export const CATEGORY = Object.freeze<OptionKind<Category, CategoryForm>>({
  read: readCategory,
  list: ({ listCategories }) => listCategories,
  notLoaded: 'catalog.failedLoadCategories',
  create: {
    write: ({ createCategory }) => createCategory,
    done: 'catalog.categoryCreated',
    failed: 'catalog.failedCreateCategory',
  },
  update: {
    write: ({ updateCategory }) => updateCategory,
    done: 'catalog.categoryUpdated',
    failed: 'catalog.failedUpdateCategory',
  },
  removal: {
    remove: ({ deleteCategory }) => deleteCategory,
    done: 'catalog.categoryDeleted',
    failed: 'catalog.failedDeleteCategory',
  },
  formOf: (category) => ({ name: category?.name ?? '', color: category?.color ?? DEFAULT_COLOUR }),
  problemsOf,
  restOf: ({ color }) => ({ color }),
});
