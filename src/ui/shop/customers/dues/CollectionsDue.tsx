import { Download } from 'lucide-react';
import { useMemo } from 'react';
import type { CollectionDue } from '../../../../rules/shop/customers/collectionsDue.ts';
import { customerPhoneOf } from '../../../../rules/shop/customers/customerRecord.ts';
import { recordKeyOf } from '../../../../rules/shop/recordKey.ts';
import { saveFile } from '../../../base/browser/saveFile.ts';
import { useShop } from '../../../base/ShopProvider.tsx';
import { ScreenId } from '../../../base/screenId.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { useSaid } from '../../../base/useSaid.tsx';
import { AdminLayout } from '../../../frame/AdminLayout.tsx';
import { EmptyList } from '../../../frame/pages/EmptyList.tsx';
import { KeyFigures } from '../../../frame/pages/KeyFigures.tsx';
import { ListFrame } from '../../../frame/pages/ListFrame.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { type Column, DataTable } from '../../../kit/data/DataTable.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { placeColumn } from '../../../kit/data/placeColumn.tsx';
import { Toolbar } from '../../../kit/data/Toolbar.tsx';
import { ControlledToast } from '../../../kit/over/ControlledToast.tsx';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { CollectionDueBadge } from '../collect/CollectionDueBadge.tsx';
import type { DueScreenProps } from './CreditDue.tsx';
import { createCollectionsDesk } from './collectionsDesk.ts';
import './dues.css';

type Row = CollectionDue;

const NONE: readonly Row[] = [];

/** The customers who were to pay by today, the longest overdue first. */
export default function CollectionsDue({ onNavigate, onLogout }: DueScreenProps) {
  const { t } = useLanguage();
  const say = useSaid();
  const shop = useShop();
  const { formatMoneyGrouped } = shop.money;
  const [desk, { due, problem, exported }] = useDesk(() => createCollectionsDesk({ ...shop, saveFile }));
  const columns = useColumns(due?.totalAmount ?? null);
  const toast = useMemo(
    () => exported && { type: 'success' as const, message: t('reports.exportedRows', { count: exported.count }) },
    [exported, t],
  );
  const hasFailed = due === null && problem !== null;
  const count = due?.rows.length ?? 0;
  const named = (name: string, counted: number | undefined) => (counted === undefined ? name : `${name} (${counted})`);
  const amount = (of: number | undefined) => (of === undefined ? null : formatMoneyGrouped(of));
  const customersWho = (filter: string) => () => onNavigate(ScreenId.CUSTOMER_LIST, { filter });

  return (
    <AdminLayout
      currentScreen={ScreenId.REPORTS}
      title={t('reports.collectionsDue')}
      back={{ text: t('reports.backToReports'), onBack: () => onNavigate(ScreenId.REPORTS) }}
      onNavigate={onNavigate}
      onLogout={onLogout}
    >
      <ListFrame
        figures={
          !hasFailed && (
            <KeyFigures
              label={t('reports.collectionsDue')}
              figures={[
                {
                  label: named(t('reports.dueTodayTotal'), due?.todayCount),
                  figure: amount(due?.todayAmount),
                  tone: 'waits',
                  onOpen: customersWho('dueToday'),
                },
                {
                  label: named(t('reports.overdueTotal'), due?.overdueCount),
                  figure: amount(due?.overdueAmount),
                  tone: 'owed',
                  onOpen: customersWho('overdue'),
                },
                { label: named(t('reports.grandTotal'), due?.rows.length), figure: amount(due?.totalAmount), tone: 'earned' },
              ]}
            />
          )
        }
        tools={
          <Toolbar
            end={
              count > 0 && (
                <>
                  <span>{t('reports.totalRecords', { count })}</span>
                  <Button kind="outline" size="form" onClick={() => desk.exportAll(t)}>
                    <Download />
                    {t('reports.exportCsv')}
                  </Button>
                </>
              )
            }
          >
            <p className="dueHelp">{t('reports.collectionsDueSubtitle')}</p>
          </Toolbar>
        }
        problem={problem !== null && <ErrorAlert onClose={due ? desk.forgetProblem : undefined}>{say(problem)}</ErrorAlert>}
      >
        <div className="dueTable">
          <DataTable
            label={t('reports.collectionsDue')}
            columns={columns}
            rows={due?.rows ?? (hasFailed ? NONE : null)}
            keyOf={({ customer }) => recordKeyOf(customer)}
            empty={
              <EmptyList
                none={t('reports.noCollectionsDue')}
                failed={hasFailed && t('reports.failedToLoad')}
                onRetry={desk.load}
              />
            }
          />
        </div>
      </ListFrame>
      <ControlledToast toast={toast} onClose={desk.forgetExported} />
    </AdminLayout>
  );
}

function useColumns(total: number | null): readonly Column<Row>[] {
  const { t } = useLanguage();
  const { money, dates } = useShop();
  return useMemo(
    () => [
      placeColumn(),
      {
        id: 'customer',
        head: t('columns.customer'),
        bold: true,
        cell: ({ customer }) => (
          <>
            <span className="who">
              <bdi>{customer.displayName}</bdi>
            </span>
            <small>
              <span className="num">{customerPhoneOf(customer)}</span>
            </small>
          </>
        ),
        total: t('reports.grandTotal'),
      },
      {
        id: 'day',
        head: t('reports.dueDate'),
        cell: ({ status }) => <span className="num">{dates.formatDate(status.dateKey)}</span>,
      },
      { id: 'state', head: t('reports.dueStatus'), cell: ({ status }) => <CollectionDueBadge status={status} /> },
      {
        id: 'amount',
        head: t('reports.amountToCollect'),
        end: true,
        bold: true,
        cell: ({ status }) => <Money amount={money.formatMoneyGrouped(status.amount)} />,
        total: total !== null && <Money amount={money.formatMoneyGrouped(total)} />,
      },
    ],
    [t, money, dates, total],
  );
}
