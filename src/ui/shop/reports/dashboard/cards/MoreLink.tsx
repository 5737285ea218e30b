import type { OnNavigate } from '../../../../base/screenData.ts';
import type { ScreenId } from '../../../../base/screenId.ts';
import { canOpenScreen } from '../../../../frame/screenRights.ts';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { useAuth } from '../../../../session/auth/AuthProvider.tsx';

export interface MoreLinkProps {
  readonly to: ScreenId;
  readonly text: string;
  /** What it shows more of: there are many such links on the page. */
  readonly of: string;
  readonly onNavigate: OnNavigate;
}

/** Leads from a card to the page with all of it, for who may see that. */
export function MoreLink({ to, text, of, onNavigate }: MoreLinkProps) {
  const { hasPermission } = useAuth();
  if (!canOpenScreen(to, hasPermission)) return null;
  return (
    <Button kind="link" aria-label={`${text}: ${of}`} onClick={() => onNavigate(to)}>
      {text}
    </Button>
  );
}
