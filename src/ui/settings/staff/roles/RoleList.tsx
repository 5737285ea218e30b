import { useMemo } from 'react';
import type { Role } from '../../../../rules/shop/staff/roleRecord.ts';
import { useNews } from '../../../base/outcome/useNews.tsx';
import { useShop } from '../../../base/ShopProvider.tsx';
import { ScreenId } from '../../../base/screenId.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { AddButton } from '../../../frame/lists/AddButton.tsx';
import { EditedTable } from '../../../frame/lists/EditedTable.tsx';
import type { OfficeProps } from '../../../frame/lists/officeProps.ts';
import { useEditedList } from '../../../frame/lists/useEditedList.tsx';
import { SettingsLayout } from '../../../frame/SettingsLayout.tsx';
import type { Column } from '../../../kit/data/DataTable.tsx';
import { Field } from '../../../kit/fields/Field.tsx';
import { TextInput } from '../../../kit/fields/TextInput.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';
import { RightsPicker } from './RightsPicker.tsx';
import { createRoleDesk, ROLE_NAME_MAX } from './roleDesk.ts';
import '../staff.css';

const DESCRIPTION_MAX = 500;

const fixedText = ({ isSystem }: Role) => (isSystem ? '-' : null);

/** What the people of the shop may do: a role is a set of rights, and everybody has one. */
export default function RoleList({ onNavigate, onLogout }: OfficeProps) {
  const { t } = useLanguage();
  const shop = useShop();
  const [roles, { groups }] = useDesk(() => createRoleDesk(shop));
  const list = useEditedList(
    'ROLE',
    () => roles.list,
    () => roles.editor,
  );
  const { noteStaffChange } = useAuth();
  useNews(list.desk, ({ done }) => done, noteStaffChange);
  const columns = useMemo<readonly Column<Role>[]>(
    () => [
      { id: 'name', head: t('columns.name'), cell: ({ name }) => <bdi>{name}</bdi>, bold: true, sortable: true },
      {
        id: 'description',
        head: t('columns.description'),
        cell: ({ description }) => <bdi className="told">{description || '—'}</bdi>,
        sortable: true,
      },
    ],
    [t],
  );
  return (
    <SettingsLayout
      activeScreen={ScreenId.ROLE_LIST}
      title={t('security.rolesTitle')}
      actions={
        list.may.create && <AddButton view={list.view} text={t('security.addRole')} onAdd={() => list.editor.edit(null)} />
      }
      onNavigate={onNavigate}
      onLogout={onLogout}
    >
      <EditedTable
        list={list}
        keyOf={({ roleId }) => String(roleId)}
        label={t('security.rolesTitle')}
        columns={columns}
        noneFound={t('security.noMatch')}
        noneYet={t('security.noRoles')}
        actionsHead={t('columns.action')}
        fixedText={fixedText}
        formTitle={t(list.form?.edited ? 'security.editRole' : 'security.addRole')}
        className="roleForm"
        deleteTitle={t('security.deleteRole')}
        deleteWords={t('security.confirmDeleteQuestion')}
      >
        {({ form: typed, fill, isWrong, busy }) => (
          <>
            <div className="f2">
              <Field label={t('security.roleNameLabel')} error={isWrong('name')}>
                <TextInput
                  dir="auto"
                  maxLength={ROLE_NAME_MAX}
                  placeholder={t('security.enterRoleName')}
                  readOnly={busy}
                  value={typed.name}
                  onChange={(name) => fill({ name })}
                />
              </Field>
              <Field label={t('columns.description')}>
                <TextInput
                  dir="auto"
                  maxLength={DESCRIPTION_MAX}
                  placeholder={t('security.enterDescription')}
                  readOnly={busy}
                  value={typed.description}
                  onChange={(description) => fill({ description })}
                />
              </Field>
            </div>
            {groups.length > 0 && (
              <RightsPicker groups={groups} chosen={typed.codes} disabled={busy} onChoose={(codes) => fill({ codes })} />
            )}
          </>
        )}
      </EditedTable>
    </SettingsLayout>
  );
}
