import type { ReactNode } from 'react';
import { useDesk } from '../../../../base/useDesk.tsx';
import { Button } from '../../../../kit/keys/Button.tsx';
import { Dialog } from '../../../../kit/over/Dialog.tsx';
import { ErrorAlert } from '../../../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { OptionEditor } from '../desk/optionEditor.ts';
import type { OptionFormDesk } from '../desk/optionFormDesk.ts';
import type { OptionForm } from '../kinds/optionKind.ts';
import { useReasons } from '../useReasons.tsx';
import './options.css';

/** What the fields of a form are given. */
export interface OptionFields<Form> {
  readonly form: Form;
  readonly fill: (answers: Partial<Form>) => void;
  readonly isWrong: (field: string) => boolean;
  /** It is being saved. */
  readonly busy: boolean;
}

export interface OptionDialogProps<Form extends OptionForm> {
  readonly editor: OptionEditor<Form>;
  readonly form: OptionFormDesk<Form>;
  readonly saving: boolean;
  readonly title: string;
  readonly children: (fields: OptionFields<Form>) => ReactNode;
}

/** Closed while it is being saved, the list tells how it ended. */
export function OptionDialog<Form extends OptionForm>({ editor, form, saving, title, children }: OptionDialogProps<Form>) {
  const { t } = useLanguage();
  const [desk, view] = useDesk(() => form);
  const say = useReasons();
  return (
    <Dialog
      open
      title={title}
      onClose={editor.close}
      onSubmit={() => void editor.save()}
      footer={
        <>
          <Button kind="outline" disabled={saving} onClick={editor.close}>
            {t('common.cancel')}
          </Button>
          <Button type="submit" kind="next" busy={saving} busyText={t('catalog.saving')}>
            {t(form.edited ? 'catalog.update' : 'catalog.create')}
          </Button>
        </>
      }
    >
      <div className="optionForm">
        {view.reasons.length > 0 && <ErrorAlert>{say(view.reasons)}</ErrorAlert>}
        {children({
          form: view.form,
          fill: desk.fill,
          isWrong: (field) => view.wrong.includes(field),
          busy: view.busy,
        })}
      </div>
    </Dialog>
  );
}
