import { type ReactNode, useEffect, useRef } from 'react';
import { useDesk } from '../../base/useDesk.tsx';
import { useSaid } from '../../base/useSaid.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { Dialog, type DialogProps } from '../../kit/over/Dialog.tsx';
import { ErrorAlert } from '../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import type { Editor } from './desk/editor.ts';
import type { FormDesk } from './desk/formDesk.ts';
import './lists.css';

/** The props of a form's fields. */
export interface FormFields<Form> {
  readonly form: Form;
  readonly fill: (answers: Partial<Form>) => void;
  readonly isWrong: (field: string) => boolean;
  readonly busy: boolean;
}

export interface FormDialogProps<Row, Form> extends Pick<DialogProps, 'width' | 'className' | 'busy'> {
  readonly editor: Editor<Row, Form>;
  readonly form: FormDesk<Row, Form>;
  readonly saving: boolean;
  readonly title: string;
  /** The text of the save button; by default "create" or "update". */
  readonly saveText?: string;
  readonly busyText?: string;
  readonly children: (fields: FormFields<Form>) => ReactNode;
}

/** The dialog may be closed during a save; the list then reports the result. */
export function FormDialog<Row, Form>(props: FormDialogProps<Row, Form>) {
  const { editor, form, saving, title, saveText, busyText, children, ...dialog } = props;
  const { t } = useLanguage();
  const [desk, view] = useDesk(() => form);
  const say = useSaid();
  const why = useRef<HTMLDivElement>(null);
  const { reasons } = view;
  useEffect(() => {
    if (reasons.length > 0) why.current?.scrollIntoView({ block: 'nearest' }); // the reasons are above a form that may be scrolled
  }, [reasons]);
  return (
    <Dialog
      {...dialog}
      open
      title={title}
      onClose={editor.close}
      onSubmit={() => void editor.save()}
      footer={
        <>
          <Button kind="outline" disabled={saving} onClick={editor.close}>
            {t('common.cancel')}
          </Button>
          <Button type="submit" kind="next" busy={saving} busyText={busyText ?? t('catalog.saving')}>
            {saveText ?? t(form.edited ? 'catalog.update' : 'catalog.create')}
          </Button>
        </>
      }
    >
      <div className="formFields">
        {reasons.length > 0 && (
          <div className="why" ref={why}>
            <ErrorAlert>{say(...reasons)}</ErrorAlert>
          </div>
        )}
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
