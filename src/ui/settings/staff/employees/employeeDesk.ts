// The list of employees, the form that edits one, and the form that sets a new password.

import { type Employee, readEmployee } from '../../../../rules/shop/staff/employeeRecord.ts';
import { idMadeBefore } from '../../../base/api/refusal.ts';
import { createView, type Desk } from '../../../base/desk.ts';
import { type Said, saidBy } from '../../../base/said.ts';
import type { Shop } from '../../../base/shop.ts';
import { createEditor, type Editor } from '../../../frame/lists/desk/editor.ts';
import type { FormSource, SaveTexts } from '../../../frame/lists/desk/formDesk.ts';
import { createListDesk, type ListDesk } from '../../../frame/lists/desk/listDesk.ts';
import {
  type EmployeeForm,
  employeeBody,
  employeeFormOf,
  employeeProblems,
  type PasswordForm,
  passwordProblems,
} from './employees.ts';

export interface Named {
  readonly id: number;
  readonly name: string;
}

export interface EmployeeChoices {
  /** Null until the roles have loaded. */
  readonly roles: readonly Named[] | null;
  readonly businesses: readonly Named[] | null;
  /** Why the roles or the businesses could not be loaded. */
  readonly missing: Said | null;
}

export interface EmployeeDesk extends Desk<EmployeeChoices> {
  readonly list: ListDesk<Employee>;
  readonly editor: Editor<Employee, EmployeeForm>;
  readonly passwords: Editor<Employee, PasswordForm>;
  /** Null creates a new employee. */
  edit(employee: Employee | null): void;
}

const PASSWORD_TEXTS: SaveTexts = { done: 'security.passwordReset', failed: 'security.resetPasswordFailed' };

export function createEmployeeDesk({ calls, settings, log }: Pick<Shop, 'calls' | 'settings' | 'log'>): EmployeeDesk {
  const { staff, account } = calls;
  const { view, subscribe, change } = createView<EmployeeChoices>({ roles: null, businesses: null, missing: null });

  const list = createListDesk<Employee>(
    {
      read: staff.listEmployees,
      notLoaded: 'security.loadEmployeesFailed',
      alsoSearched: ['email'],
      removal: {
        remove: ({ employeeId }) => staff.deleteEmployee({ employeeId }),
        done: 'security.employeeDeleted',
        failed: 'security.deleteFailed',
      },
    },
    log,
  );

  const form: FormSource<Employee, EmployeeForm> = {
    create: { done: 'security.employeeCreated', failed: 'security.createFailed' },
    update: { done: 'security.employeeUpdated', failed: 'security.updateFailed' },
    formOf: employeeFormOf,
    problemsOf: (typed, edited) => employeeProblems(typed, edited, settings.getCountryPhoneCode()),
    async readNow({ employeeId }) {
      return (await staff.listEmployeesNow()).find((one) => one.employeeId === employeeId) ?? null;
    },
    madeBefore(sent) {
      const employeeId = idMadeBefore(sent);
      return employeeId === null ? null : readEmployee({ employeeId });
    },
    async send(typed, edited) {
      const body = employeeBody(typed, edited);
      if (!edited) return staff.createEmployee(body);
      const { password } = typed; // empty, unless an earlier try has already created this employee
      if (password !== '') await staff.resetEmployeePassword({ employeeId: edited.employeeId, newPassword: password });
      return staff.updateEmployee(body);
    },
  };
  const editor = createEditor(form, list, log);

  const password: FormSource<Employee, PasswordForm> = {
    create: PASSWORD_TEXTS,
    update: PASSWORD_TEXTS,
    formOf: (employee) => ({ name: employee?.name ?? '', newPassword: '', confirmPassword: '' }),
    problemsOf: passwordProblems,
    send: ({ newPassword }, employee) => staff.resetEmployeePassword({ employeeId: employee?.employeeId, newPassword }),
  };
  const nothingNew = { ...list, load: async () => undefined }; // a new password changes nothing in the list

  /** When there is only one business, a new employee is assigned to it. */
  function chooseOnlyBusiness(): void {
    const { form: open } = editor.view();
    const { businesses } = view();
    const [only] = businesses ?? [];
    if (open && !open.edited && only && businesses?.length === 1 && open.view().form.businessIds.length === 0) {
      open.fill({ businessIds: [only.id] });
    }
  }

  async function ask(what: 'roles' | 'businesses', read: () => Promise<readonly Named[]>): Promise<void> {
    if (view()[what]) return;
    try {
      change({ [what]: await read() });
      chooseOnlyBusiness();
    } catch (error) {
      log('staff.noChoices', { what, error: String(error) });
      change({ missing: saidBy(error, 'security.loadRolesFailed') });
    }
  }

  function askChoices(): void {
    change({ missing: null });
    void ask('roles', async () => (await staff.listRoles()).roles.map(({ roleId, name }) => ({ id: roleId, name })));
    void ask('businesses', async () =>
      (await account.listBusinesses()).map(({ businessId, businessName }) => ({ id: businessId, name: businessName })),
    );
  }

  return Object.freeze<EmployeeDesk>({
    view,
    subscribe,
    list,
    editor,
    passwords: createEditor(password, nothingNew, log),
    open() {
      askChoices();
      return () => undefined;
    },
    edit(employee) {
      if (view().missing) askChoices();
      editor.edit(employee);
      chooseOnlyBusiness();
    },
  });
}
