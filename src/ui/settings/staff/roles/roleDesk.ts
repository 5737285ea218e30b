// The roles of the business, and the form that edits one.

import { type RightGroup, type Role, readRole } from '../../../../rules/shop/staff/roleRecord.ts';
import { idMadeBefore } from '../../../base/api/refusal.ts';
import { createView, type Shown } from '../../../base/desk.ts';
import type { Shop } from '../../../base/shop.ts';
import { createEditor, type Editor } from '../../../frame/lists/desk/editor.ts';
import { type FormSource, NOTHING_WRONG } from '../../../frame/lists/desk/formDesk.ts';
import { createListDesk, type ListDesk } from '../../../frame/lists/desk/listDesk.ts';

export interface RoleForm {
  readonly name: string;
  readonly description: string;
  /** In the order in which they were chosen. */
  readonly codes: readonly string[];
}

export interface RoleDesk extends Shown<{ readonly groups: readonly RightGroup[] }> {
  readonly list: ListDesk<Role>;
  readonly editor: Editor<Role, RoleForm>;
}

export const ROLE_NAME_MAX = 64;

export function createRoleDesk({ calls: { staff }, log }: Pick<Shop, 'calls' | 'log'>): RoleDesk {
  const { view, subscribe, change } = createView<{ readonly groups: readonly RightGroup[] }>({ groups: [] });

  const list = createListDesk<Role>(
    {
      async read() {
        const { roles, groups } = await staff.listRoles();
        if (groups) change({ groups });
        return roles;
      },
      notLoaded: 'security.loadRolesFailed',
      removal: {
        remove: ({ roleId }) => staff.deleteRole({ roleId }),
        done: 'security.roleDeleted',
        failed: 'security.deleteFailed',
      },
    },
    log,
  );

  const form: FormSource<Role, RoleForm> = {
    create: { done: 'security.roleCreated', failed: 'security.createFailed' },
    update: { done: 'security.roleUpdated', failed: 'security.updateFailed' },
    formOf: (role) => ({ name: role?.name ?? '', description: role?.description ?? '', codes: role?.codes ?? [] }),
    problemsOf({ name }) {
      const { length } = name.trim();
      if (length === 0) return [{ field: 'name', key: 'security.roleNameRequired' }];
      return length > ROLE_NAME_MAX ? [{ field: 'name', key: 'security.nameMax64' }] : [];
    },
    takenBackBy: ({ codes }) => (codes ? {} : NOTHING_WRONG),
    async readNow({ roleId }) {
      return (await staff.listRolesNow()).roles.find((one) => one.roleId === roleId) ?? null;
    },
    madeBefore(sent) {
      const roleId = idMadeBefore(sent);
      return roleId === null ? null : readRole({ roleId });
    },
    send({ name, description, codes }, edited) {
      const role = { name: name.trim(), description: description.trim(), functionCode: codes.join(',') };
      return edited ? staff.updateRole({ roleId: edited.roleId, ...role }) : staff.createRole(role);
    },
  };

  return Object.freeze<RoleDesk>({ view, subscribe, list, editor: createEditor(form, list, log) });
}
