// Tells what a product costs and whether any is left. Made for a scanner in one hand: whatever is typed anywhere on the page goes into the
// code field.

import { Plus, ScanBarcode } from 'lucide-react';
import { type KeyboardEvent, useEffect, useRef } from 'react';
import { cleanLookupCode, LookupKind } from '../../../rules/shop/products/productSearch.ts';
import { useShop } from '../../base/ShopProvider.tsx';
import type { OnNavigate, ScreenData } from '../../base/screenData.ts';
import { ScreenId } from '../../base/screenId.ts';
import { isTypingTarget } from '../../base/typingTarget.ts';
import { useDesk } from '../../base/useDesk.tsx';
import { useSaid } from '../../base/useSaid.tsx';
import { AdminLayout } from '../../frame/AdminLayout.tsx';
import { Page } from '../../frame/pages/Page.tsx';
import { Sheet } from '../../frame/pages/Sheet.tsx';
import { itemLookupRights } from '../../frame/screenRights.ts';
import { scannedIn } from '../../kit/base/burst.ts';
import { useAfter } from '../../kit/base/useAfter.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { EmptyState } from '../../kit/empty/EmptyState.tsx';
import { SearchInput } from '../../kit/fields/SearchInput.tsx';
import { ErrorAlert } from '../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { useAuth } from '../../session/auth/AuthProvider.tsx';
import { FoundItem } from './FoundItem.tsx';
import { ItemChoice } from './ItemChoice.tsx';
import { createLookupDesk } from './lookupDesk.ts';
import './itemLookup.css';

export interface ItemLookupScreenProps {
  readonly onNavigate: OnNavigate;
  readonly onLogout: () => void;
}

export default function ItemLookupScreen({ onNavigate, onLogout }: ItemLookupScreenProps) {
  const { t } = useLanguage();
  const { hasPermission, permissions } = useAuth();
  const { canOpen, canSeeCost } = itemLookupRights(permissions, hasPermission);
  return (
    <AdminLayout currentScreen={ScreenId.ITEM_LOOKUP} title={t('itemLookup.title')} onNavigate={onNavigate} onLogout={onLogout}>
      {canOpen ? (
        <Lookup canSeeCost={canSeeCost} openForm={(data) => onNavigate(ScreenId.PRODUCT_FORM, data)} />
      ) : (
        <EmptyState title={t('common.accessDenied')} hint={t('common.noScreenPermission')} />
      )}
    </AdminLayout>
  );
}

interface LookupProps {
  readonly canSeeCost: boolean;
  readonly openForm: (data: ScreenData<'productForm'>) => void;
}

function Lookup({ canSeeCost, openForm }: LookupProps) {
  const { t } = useLanguage();
  const say = useSaid();
  const { hasPermission } = useAuth();
  const { keptProducts, productSearch, calls, log } = useShop();
  const [desk, view] = useDesk(() => createLookupDesk({ keptProducts, productSearch, catalog: calls.catalog, log }));
  const field = useRef<HTMLInputElement>(null);
  const { typed, result, product, isSearching, problem } = view;
  const isSlow = useAfter(isSearching);

  useEffect(() => {
    const takeKey = (event: globalThis.KeyboardEvent) => {
      const { key, target, ctrlKey, metaKey, altKey } = event;
      if (ctrlKey || metaKey || altKey || isTypingTarget(target) || [...key].length !== 1 || key === ' ') return;
      if (!field.current?.closest('[inert], [aria-hidden="true"]')) field.current?.focus();
    };
    window.addEventListener('keydown', takeKey, { capture: true });
    return () => window.removeEventListener('keydown', takeKey, { capture: true });
  }, []);

  /** Selects the code, so that the next scan replaces it, unless that scan has already begun. */
  const readyForNext = (searched: string) => {
    const { current: input } = field;
    if (input?.value !== searched) return;
    input.focus();
    input.select();
  };
  const search = (scanned = '') => {
    readyForNext(typed);
    desk.search(scanned).finally(() => readyForNext(typed));
  };
  const clear = () => {
    desk.clear();
    field.current?.focus();
  };
  const mayAdd = hasPermission('ACCESS_PRODUCT_CREATE');
  const mayEdit = hasPermission('ACCESS_PRODUCT_EDIT');
  const isMany = result?.kind === LookupKind.MANY;

  return (
    <Page>
      <div className="itemLookup">
        <Sheet>
          <div className="ask">
            <SearchInput
              ref={field}
              size="till"
              label={t('itemLookup.placeholder')}
              placeholder={t('itemLookup.placeholder')}
              clearLabel={t('customers.clear')}
              value={typed}
              onChange={desk.type}
              onKeyDown={(event: KeyboardEvent) =>
                event.key === 'Enter' && !event.nativeEvent.isComposing && search(scannedIn(event.nativeEvent))
              }
              autoFocus
            />
            <Button kind="next" disabled={isSlow || cleanLookupCode(typed) === ''} onClick={() => search()}>
              {t('itemLookup.check')}
            </Button>
          </div>
          <p className="muted">{t('itemLookup.hint')}</p>
        </Sheet>
        {problem !== null && <ErrorAlert onClose={desk.forgetProblem}>{say(problem)}</ErrorAlert>}
        {product ? (
          <FoundItem
            product={product}
            isPending={view.detailPending}
            canSeeCost={canSeeCost}
            onNext={clear}
            onEdit={mayEdit ? () => openForm({ product }) : null}
          />
        ) : isSearching ? (
          <p className="waits muted">{isSlow && t('itemLookup.searching')}</p>
        ) : result?.kind === LookupKind.NONE ? (
          <EmptyState title={t('itemLookup.notFound', { code: result.code })}>
            <Button kind="outline" onClick={clear}>
              {t('itemLookup.scanNext')}
            </Button>
            {mayAdd && (
              <Button kind="outline" onClick={() => openForm({ prefillBarCode: result.code })}>
                <Plus />
                {t('itemLookup.addNew')}
              </Button>
            )}
          </EmptyState>
        ) : result ? (
          <ItemChoice
            title={isMany ? t('itemLookup.sameBarcode', { code: result.code }) : t('itemLookup.pickOne')}
            items={result.items}
            onPick={(item) => {
              desk.pick(item);
              field.current?.focus();
            }}
          />
        ) : (
          problem === null && <EmptyState icon={<ScanBarcode />} title={t('itemLookup.idle')} />
        )}
      </div>
    </Page>
  );
}
