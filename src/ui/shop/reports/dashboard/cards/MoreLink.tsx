import type { OnNavigate } from '../../../../base/screenData.ts';
import type { ScreenId } from '../../../../base/screenId.ts';
import { canOpenScreen } from '../../../../frame/screenRights.ts';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { useAuth } from '../../../../session/auth/AuthProvider.tsx';

export interface MoreLinkProps {
  readonly to: ScreenId;
  readonly text: string;
  /** The title of the card, for screen readers: the page has many such links. */
  readonly of: string;
  readonly onNavigate: OnNavigate;
}

/** The link from a card to its full page; left out for users who may not open that page. */
export function MoreLink({ to, text, of, onNavigate }: MoreLinkProps) {
  const { hasPermission } = useAuth();
  if (!canOpenScreen(to, hasPermission)) return null;
  return (
    <Button kind="link" aria-label={`${text}: ${of}`} onClick={() => onNavigate(to)}>
      {text}
    </Button>
  );
}
