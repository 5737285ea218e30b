import { useMemo } from 'react';
import type { Role } from '../../../../rules/shop/staff/roleRecord.ts';
import { useNews } from '../../../base/outcome/useNews.tsx';
import { useShop } from '../../../base/ShopProvider.tsx';
import { ScreenId } from '../../../base/screenId.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { AddButton } from '../../../frame/lists/AddButton.tsx';
import { DeleteQuestion } from '../../../frame/lists/DeleteQuestion.tsx';
import { FormDialog } from '../../../frame/lists/FormDialog.tsx';
import { ListTable } from '../../../frame/lists/ListTable.tsx';
import type { OfficeProps } from '../../../frame/lists/officeProps.ts';
import { RowButtons } from '../../../frame/lists/RowButtons.tsx';
import { useListNews } from '../../../frame/lists/useListNews.tsx';
import { useRights } from '../../../frame/lists/useRights.tsx';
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

/** What the people of the shop may do: a role is a set of rights, and everybody has one. */
export default function RoleList({ onNavigate, onLogout }: OfficeProps) {
  const { t } = useLanguage();
  const shop = useShop();
  const may = useRights('ROLE');
  const [{ list: lists, editor: forms }, { groups }] = useDesk(() => createRoleDesk(shop));
  const [list, view] = useDesk(() => lists);
  useListNews(list);
  const { noteStaffChange } = useAuth();
  useNews(list, ({ done }) => done, noteStaffChange);
  const [editor, { form, saving }] = useDesk(() => forms);
  const onEdit = may.edit ? editor.edit : null;
  const onDelete = may.remove ? list.ask : null;
  const columns = useMemo<readonly Column<Role>[]>(
    () => [
      { id: 'name', head: t('columns.name'), cell: ({ name }) => <bdi>{name}</bdi>, bold: true, sortable: true },
      {
        id: 'description',
        head: t('columns.description'),
        cell: ({ description }) => <bdi className="told">{description || '—'}</bdi>,
        sortable: true,
      },
      ...(onEdit || onDelete
        ? [
            {
              id: 'actions',
              head: t('columns.action'),
              cell: (role: Role) => (role.isSystem ? '-' : <RowButtons row={role} onEdit={onEdit} onDelete={onDelete} />),
            },
          ]
        : []),
    ],
    [t, onEdit, onDelete],
  );
  return (
    <SettingsLayout
      activeScreen={ScreenId.ROLE_LIST}
      title={t('security.rolesTitle')}
      actions={may.create && <AddButton view={view} text={t('security.addRole')} onAdd={() => editor.edit(null)} />}
      onNavigate={onNavigate}
      onLogout={onLogout}
    >
      <ListTable
        desk={list}
        view={view}
        keyOf={({ roleId }) => String(roleId)}
        label={t('security.rolesTitle')}
        columns={columns}
        noneFound={t('security.noMatch')}
        noneYet={t('security.noRoles')}
      />
      {form && (
        <FormDialog
          editor={editor}
          form={form}
          saving={saving}
          className="roleForm"
          title={t(form.edited ? 'security.editRole' : 'security.addRole')}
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
        </FormDialog>
      )}
      <DeleteQuestion desk={list} view={view} title={t('security.deleteRole')}>
        {({ name }) => (
          <>
            {t('security.confirmDeleteQuestion')} <b dir="auto">{name}</b>?
          </>
        )}
      </DeleteQuestion>
    </SettingsLayout>
  );
}
