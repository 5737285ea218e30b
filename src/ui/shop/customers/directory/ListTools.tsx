import type { Sort } from '../../../base/sorting.ts';
import { classNames } from '../../../kit/base/classNames.ts';
import { SegmentedChoice } from '../../../kit/buttons/SegmentedChoice.tsx';
import { Select } from '../../../kit/choices/Select.tsx';
import { Toolbar } from '../../../kit/data/Toolbar.tsx';
import { SearchInput } from '../../../kit/fields/SearchInput.tsx';
import type { TextKey } from '../../../locales/english/dictionary.ts';
import { withOneSuffix } from '../../../locales/fillText.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { CustomerFilter, SortColumn } from './customerRows.ts';
import { CUSTOMER_PAGE_SIZES, type DirectoryDesk, type DirectoryView } from './directoryDesk.ts';

export interface ListToolsProps {
  readonly view: DirectoryView;
  readonly desk: DirectoryDesk;
}

const FILTERS: readonly (readonly [filter: CustomerFilter, key: TextKey, tone?: 'isToday' | 'isLate'])[] = [
  ['all', 'customers.all'],
  ['balance', 'customers.withBalance'],
  ['settled', 'customers.settled'],
  ['recent', 'customers.recent'],
  ['dueToday', 'customers.filterDueToday', 'isToday'],
  ['overdue', 'customers.filterOverdue', 'isLate'],
];

const ORDERS = Object.freeze({
  default: ['customers.sortDefault', null],
  'name-asc': ['customers.sortNameAsc', { by: 'displayName', descending: false }],
  'name-desc': ['customers.sortNameDesc', { by: 'displayName', descending: true }],
  'balance-desc': ['customers.sortBalanceHighLow', { by: 'totalBalance', descending: true }],
  'balance-asc': ['customers.sortBalanceLowHigh', { by: 'totalBalance', descending: false }],
  lastVisit: ['customers.sortLastVisit', { by: 'lastVisitDate', descending: true }],
  orders: ['customers.sortMostOrders', { by: 'totalOrders', descending: true }],
} satisfies Record<string, readonly [TextKey, Sort<SortColumn> | null]>);
type OrderName = keyof typeof ORDERS;
const isOrderName = (name: string): name is OrderName => Object.hasOwn(ORDERS, name);
const ORDER_NAMES = Object.keys(ORDERS).filter(isOrderName);

/** The names of the orders that can only be chosen at the head of a column. */
const HEADS: Readonly<Record<SortColumn, TextKey>> = Object.freeze({
  displayName: 'columns.customer',
  totalBalance: 'columns.balance',
  totalSpent: 'columns.totalSpent',
  totalOrders: 'columns.orders',
  lastVisitDate: 'columns.lastVisit',
});

export function ListTools({ view: { search, filter, order, pageSize, summary }, desk }: ListToolsProps) {
  const { t } = useLanguage();
  const isChosen = (name: OrderName) => {
    const [, made] = ORDERS[name];
    return made?.by === order?.by && made?.descending === order?.descending;
  };
  return (
    <>
      <Toolbar>
        <div className="grow">
          <SearchInput
            size="form"
            label={t('customers.searchByNameOrPhone')}
            placeholder={t('customers.searchByNameOrPhone')}
            clearLabel={t('customers.clear')}
            value={search}
            onChange={desk.type}
          />
        </div>
        <div className="sort">
          <Select
            label={t('customers.sortDefault')}
            options={ORDER_NAMES.map((name) => ({ value: name, text: t(ORDERS[name][0]) }))}
            value={ORDER_NAMES.find(isChosen) ?? null}
            {...(order && { placeholder: `${t(HEADS[order.by])} ${order.descending ? '↓' : '↑'}` })}
            onChange={(name) => desk.sort(ORDERS[name][1])}
          />
        </div>
      </Toolbar>
      <Toolbar
        end={
          <div className="sizes">
            <span>{t('customers.show')}</span>
            <Select
              label={t('customers.entries')}
              options={CUSTOMER_PAGE_SIZES.map((size) => ({ value: size, text: size }))}
              value={String(pageSize)}
              onChange={(size) => desk.setPageSize(Number(size))}
            />
            <span>{t('customers.entries')}</span>
          </div>
        }
      >
        <SegmentedChoice
          label={t('customers.title')}
          value={filter}
          onChange={desk.filter}
          options={FILTERS.map(([value, key, tone]) => ({
            value,
            text: (
              <span className={classNames('chipped', tone)}>
                {t(key)} <b className="num">{summary?.counts[value]}</b>
              </span>
            ),
          }))}
        />
        {summary && (
          <span className="muted" role="status">
            {t(withOneSuffix('customers.customersCount', summary.total), { count: summary.total })}
          </span>
        )}
      </Toolbar>
    </>
  );
}
