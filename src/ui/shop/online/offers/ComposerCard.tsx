import { useEffect, useRef } from 'react';
import { useDates } from '../../../base/ShopProvider.tsx';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { SegmentedChoice } from '../../../kit/buttons/SegmentedChoice.tsx';
import { Checkbox } from '../../../kit/choices/Checkbox.tsx';
import { DatePicker } from '../../../kit/choices/DatePicker.tsx';
import { Field } from '../../../kit/fields/Field.tsx';
import { TextArea } from '../../../kit/fields/TextArea.tsx';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import { offersText } from '../../../locales/features/offers.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { OfferMessages, OfferNotice, OffersDesk, OffersView } from './offersDesk.ts';
import { hasShareMessage, OFFER_TEMPLATES, OFFER_TEXT_MAX, offerLength, offerTemplateTexts } from './offerTemplates.ts';

export interface OfferCardProps {
  readonly desk: OffersDesk;
  readonly view: OffersView;
  /** The text as one customer reads it. */
  readonly personal: string;
}

export function ComposerCard({ desk, view, personal, messages }: OfferCardProps & { readonly messages: OfferMessages }) {
  const { t, lang } = useLanguage();
  const { todayKey } = useDates();
  const { template, notice } = view;
  const isForMany = hasShareMessage(template);
  return (
    <Sheet flush>
      <div className="write">
        <Field label={offersText(t, 'templateLabel')}>
          <SegmentedChoice
            wide
            label={offersText(t, 'templateLabel')}
            value={template}
            onChange={(chosen) => desk.chooseTemplate(chosen, offerTemplateTexts(t, chosen))}
            options={OFFER_TEMPLATES.map((value) => ({ value, text: offersText(t, `template.${value}`) }))}
          />
        </Field>
        <Field label={offersText(t, 'personalLabel')} help={<Length text={personal} />}>
          <TextArea dir="auto" rows={3} value={view.personal} onChange={(text) => desk.write({ personal: text })} />
        </Field>
        {isForMany ? (
          <Field label={offersText(t, 'generalLabel')} help={<Length text={messages.general} />}>
            <TextArea dir="auto" rows={3} value={view.general} onChange={(text) => desk.write({ general: text })} />
          </Field>
        ) : (
          <p className="hint">{offersText(t, 'birthdayNoShare')}</p>
        )}
        <p className="hint">{offersText(t, 'placeholdersHint')}</p>
        <div className="until">
          <Field label={offersText(t, 'validTill')}>
            <DatePicker
              value={view.dateKey}
              min={todayKey()}
              placeholder={offersText(t, 'validTill')}
              clearLabel={t('customers.clear')}
              onChange={desk.setDate}
            />
          </Field>
          {messages.link !== '' && (
            <Checkbox checked={view.addLink} onChange={desk.setAddLink}>
              {offersText(t, 'addStoreLink')}
            </Checkbox>
          )}
        </div>
      </div>
      <div className="share">
        <Bubble text={isForMany ? messages.general : personal} />
        <Button kind="next" disabled={!isForMany} onClick={() => desk.share(lang)}>
          {offersText(t, 'share')}
        </Button>
        {isForMany && <p className="hint">{offersText(t, 'shareHint')}</p>}
        {notice && <Notice notice={notice} onOpen={desk.openNotice} />}
      </div>
    </Sheet>
  );
}

function Length({ text }: { readonly text: string }) {
  const length = offerLength(text);
  return (
    <bdi className={length > OFFER_TEXT_MAX ? 'over' : undefined} dir="ltr">
      {length} / {OFFER_TEXT_MAX}
    </bdi>
  );
}

/** The message as it will look in the chat. It can have the focus, and floating notices never cover what can. */
export function Bubble({ text }: { readonly text: string }) {
  const { t } = useLanguage();
  return (
    <figure>
      <figcaption>{offersText(t, 'preview')}</figcaption>
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: a long message is scrolled by keyboard */}
      <section dir="auto" aria-label={offersText(t, 'preview')} tabIndex={0}>
        {text}
      </section>
    </figure>
  );
}

function Notice({ notice, onOpen }: { readonly notice: OfferNotice; readonly onOpen: () => void }) {
  const { t } = useLanguage();
  const place = useRef<HTMLDivElement>(null);
  useEffect(() => {
    place.current?.scrollIntoView({ block: 'nearest' }); // newer browsers return a promise, which must not become the effect's cleanup
  }, []);
  return (
    <div ref={place}>
      {'problem' in notice ? (
        <ErrorAlert>{offersText(t, notice.problem.key, notice.problem.values)}</ErrorAlert>
      ) : (
        <ErrorAlert kind="info">
          {offersText(t, 'popupBlocked')}{' '}
          <Button kind="link" onClick={onOpen}>
            {offersText(t, 'openWhatsApp')}
          </Button>
        </ErrorAlert>
      )}
    </div>
  );
}
