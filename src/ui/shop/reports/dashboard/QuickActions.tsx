import { ChartColumn, ClipboardList, FolderOpen, Package, ShoppingCart, User } from 'lucide-react';
import type { OnNavigate } from '../../../base/screenData.ts';
import { ScreenId } from '../../../base/screenId.ts';
import { canOpenScreen } from '../../../frame/screenRights.ts';
import { Button } from '../../../kit/buttons/Button.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';

const TILES = [
  { screen: ScreenId.BILLING, key: 'dashboard.newSale', icon: <ShoppingCart /> },
  { screen: ScreenId.PRODUCTS, key: 'sidebar.products', icon: <Package /> },
  { screen: ScreenId.CUSTOMER_LIST, key: 'sidebar.customers', icon: <User /> },
  { screen: ScreenId.ORDER_HISTORY, key: 'sidebar.orders', icon: <ClipboardList /> },
  { screen: ScreenId.REPORTS, key: 'sidebar.reports', icon: <ChartColumn /> },
  { screen: ScreenId.CATEGORIES, key: 'sidebar.categories', icon: <FolderOpen /> },
] as const;

export function QuickActions({ onNavigate }: { readonly onNavigate: OnNavigate }) {
  const { t } = useLanguage();
  const { hasPermission } = useAuth();
  const open = TILES.filter(({ screen }) => canOpenScreen(screen, hasPermission));
  if (open.length === 0) return null;
  return (
    <nav className="tiles" aria-label={t('billing.menu')}>
      {open.map(({ screen, key, icon }) => (
        <Button key={screen} data-testid={`home-tile-${screen}`} onClick={() => onNavigate(screen)}>
          {icon}
          {t(key)}
        </Button>
      ))}
    </nav>
  );
}
