import { Button } from '../../../kit/buttons/Button.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { type Draft, type DraftView, hasChanged } from './draft.ts';

export interface DraftActionsProps {
  readonly draft: Pick<Draft<object>, 'save' | 'reset' | 'undo'>;
  readonly look: DraftView<object>;
  /** The section that has the texts of the buttons. */
  readonly group: 'share' | 'tvMenu';
  /** True when phones could not read the code; it can't be saved then. */
  readonly isBad?: boolean;
}

export function DraftActions({ draft, look, group, isBad = false }: DraftActionsProps) {
  const { t } = useLanguage();
  const { isBusy } = look;
  const isChanged = hasChanged(look);
  return (
    <>
      <Button kind="text" size="form" disabled={isBusy} onClick={() => void draft.reset()}>
        {t(`${group}.backToStandard`)}
      </Button>
      {isChanged && (
        <Button kind="outline" size="form" disabled={isBusy} onClick={draft.undo}>
          {t(`${group}.undo`)}
        </Button>
      )}
      <Button
        kind="next"
        size="form"
        disabled={!isChanged || isBad}
        busy={isBusy}
        busyText={t(`${group}.saving`)}
        onClick={() => void draft.save()}
      >
        {t(`${group}.save`)}
      </Button>
    </>
  );
}
