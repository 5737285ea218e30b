import { useMemo } from 'react';
import type { Employee } from '../../../../rules/shop/staff/employeeRecord.ts';
import { EmployeeStatus } from '../../../base/choices/serverCodes.ts';
import { useNews } from '../../../base/outcome/useNews.tsx';
import { useDates, useShop } from '../../../base/ShopProvider.tsx';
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
import { Button } from '../../../kit/buttons/Button.tsx';
import type { Column } from '../../../kit/data/DataTable.tsx';
import { Badge } from '../../../kit/says/Badge.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';
import { EmployeeFields } from './EmployeeFields.tsx';
import { createEmployeeDesk } from './employeeDesk.ts';
import { PasswordDialog } from './PasswordDialog.tsx';
import '../staff.css';

const DASH = '—';

/** Who works in the shop, as what, and in which businesses. */
export default function EmployeeList({ onNavigate, onLogout }: OfficeProps) {
  const { t } = useLanguage();
  const shop = useShop();
  const { formatDateTime } = useDates();
  const may = useRights('EMPLOYEE');
  const [desk, choices] = useDesk(() => createEmployeeDesk(shop));
  const [list, view] = useDesk(() => desk.list);
  useListNews(list);
  const { noteStaffChange } = useAuth();
  useNews(list, ({ done }) => done, noteStaffChange);
  const [editor, { form, saving }] = useDesk(() => desk.editor);
  const [passwords, reset] = useDesk(() => desk.passwords);
  const onEdit = may.edit ? desk.edit : null;
  const onReset = may.edit ? passwords.edit : null;
  const onDelete = may.remove ? list.ask : null;
  const columns = useMemo<readonly Column<Employee>[]>(
    () => [
      { id: 'name', head: t('columns.name'), cell: ({ name }) => <bdi>{name}</bdi>, bold: true, sortable: true },
      { id: 'email', head: t('columns.email'), cell: ({ email }) => <bdi>{email || DASH}</bdi>, goes: 'next', sortable: true },
      {
        id: 'mobileNumber',
        head: t('columns.mobile'),
        cell: ({ mobileNumber }) => <bdi className="num">{mobileNumber || DASH}</bdi>,
        sortable: true,
      },
      { id: 'roleId', head: t('columns.role'), cell: ({ roleName }) => <bdi>{roleName || DASH}</bdi>, sortable: true },
      { id: 'status', head: t('columns.status'), cell: ({ status }) => <Status status={status} />, sortable: true },
      {
        id: 'modifiedDate',
        head: t('columns.modifiedDate'),
        cell: ({ modifiedDate }) => formatDateTime(modifiedDate),
        goes: 'first',
        sortable: true,
      },
      ...(onEdit || onDelete
        ? [
            {
              id: 'actions',
              head: t('columns.action'),
              cell: (employee: Employee) => (
                <RowButtons row={employee} onEdit={onEdit} onDelete={onDelete}>
                  {onReset && (
                    <Button
                      kind="text"
                      size="row"
                      aria-label={`${t('security.resetPassword')} ${employee.name}`}
                      onClick={() => onReset(employee)}
                    >
                      {t('security.reset')}
                    </Button>
                  )}
                </RowButtons>
              ),
            },
          ]
        : []),
    ],
    [t, formatDateTime, onEdit, onReset, onDelete],
  );
  return (
    <SettingsLayout
      activeScreen={ScreenId.EMPLOYEE_LIST}
      title={t('security.employeesTitle')}
      actions={may.create && <AddButton view={view} text={t('security.addEmployee')} onAdd={() => desk.edit(null)} />}
      onNavigate={onNavigate}
      onLogout={onLogout}
    >
      <ListTable
        desk={list}
        view={view}
        keyOf={({ employeeId }) => String(employeeId)}
        label={t('security.employeesTitle')}
        columns={columns}
        noneFound={t('security.noMatch')}
        noneYet={t('security.noEmployees')}
      />
      {form && (
        <FormDialog
          editor={editor}
          form={form}
          saving={saving}
          width="wide"
          title={t(form.edited ? 'security.editEmployee' : 'security.addEmployee')}
        >
          {(fields) => <EmployeeFields {...fields} edited={form.edited} choices={choices} />}
        </FormDialog>
      )}
      {reset.form && <PasswordDialog editor={passwords} form={reset.form} saving={reset.saving} />}
      <DeleteQuestion desk={list} view={view} title={t('security.deleteEmployee')}>
        {({ name }) => (
          <>
            {t('security.confirmDeleteQuestion')} <b dir="auto">{name}</b>?
          </>
        )}
      </DeleteQuestion>
    </SettingsLayout>
  );
}

function Status({ status }: { readonly status: number }) {
  const { t } = useLanguage();
  if (status === EmployeeStatus.ACTIVE) return <Badge kind="success">{t('security.statusActive')}</Badge>;
  return (
    <Badge kind="danger">{t(status === EmployeeStatus.BLOCKED ? 'security.statusBlocked' : 'security.statusUnknown')}</Badge>
  );
}
