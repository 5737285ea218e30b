import { useEffect, useRef } from 'react';
import { useSettings } from '../../../base/ShopProvider.tsx';
import { useSaid } from '../../../base/useSaid.tsx';
import { LongForm } from '../../../frame/pages/LongForm.tsx';
import { useAfter } from '../../../kit/base/useAfter.tsx';
import { OverlayLoader } from '../../../kit/over/OverlayLoader.tsx';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';
import { BasicCard } from './cards/BasicCard.tsx';
import { CodesCard } from './cards/CodesCard.tsx';
import { DetailsCard } from './cards/DetailsCard.tsx';
import { LookCard } from './cards/LookCard.tsx';
import { ModifiersCard } from './cards/ModifiersCard.tsx';
import { PricingCard } from './cards/PricingCard.tsx';
import { StockCard } from './cards/StockCard.tsx';
import { TaxCard } from './cards/TaxCard.tsx';
import { PacketPhotoFill } from './packet/PacketPhotoFill.tsx';
import type { PacketDesk, PacketView } from './packet/packetDesk.ts';
import { useFromPhotoMark } from './packet/useFromPhotoMark.tsx';
import type { ProductFormDesk, ProductFormView } from './productFormDesk.ts';
import { codeRulesOf } from './productProblems.ts';

interface FormCardsProps {
  readonly desk: ProductFormDesk;
  readonly view: ProductFormView;
  readonly scrollToStock: boolean;
  readonly onPicture: (file: File) => void;
  readonly packet: PacketDesk<File>;
  readonly packetView: PacketView;
}

const WRONG_FIELD = '.fld.error :is(input, textarea, .pick)';

/** The cards of the product form: the fields that everybody fills in come first, the switches last. */
export function FormCards({ desk, view, scrollToStock, onPicture, packet, packetView }: FormCardsProps) {
  const { t } = useLanguage();
  const { hasPermission } = useAuth();
  const settings = useSettings();
  const say = useSaid();
  const { values, lists, product, reasons, wrong, picture, progress } = view;
  const takesLong = useAfter(progress === 'saving');
  const name = useRef<HTMLInputElement>(null);
  const form = useRef<HTMLDivElement>(null);
  const stock = useRef<HTMLDivElement>(null);
  useEffect(() => {
    if (scrollToStock) stock.current?.scrollIntoView({ behavior: 'smooth', block: 'center' });
  }, [scrollToStock]);
  useEffect(() => {
    if (reasons.length === 0) return;
    const firstWrong = wrong.length > 0 && form.current?.querySelector<HTMLElement>(WRONG_FIELD);
    if (firstWrong) firstWrong.focus();
    else form.current?.querySelector('.alert')?.scrollIntoView({ block: 'nearest' });
  }, [reasons, wrong]);

  const markOf = useFromPhotoMark(values, packetView);
  const given = { values, lists, fill: desk.fill, isWrong: (field: string) => wrong.includes(field), markOf };
  const mayFillFromPhoto = product === null && hasPermission('ACCESS_PRODUCT_CREATE');
  return (
    <div className="cards" ref={form}>
      <LongForm
        problem={reasons.length > 0 && <ErrorAlert onClose={desk.forgetReasons}>{say(...reasons)}</ErrorAlert>}
        rest={
          <>
            <div ref={stock}>
              <StockCard {...given} isNew={product === null} />
            </div>
            <TaxCard {...given} />
            <ModifiersCard {...given} />
            <LookCard {...given} picture={picture} onPicture={onPicture} onRemove={desk.removePicture} />
          </>
        }
      >
        {mayFillFromPhoto && <PacketPhotoFill desk={packet} view={packetView} onTypeIn={() => name.current?.focus()} />}
        <BasicCard
          {...given}
          nameProblem={view.nameProblem}
          nameRef={name}
          mayAddCategory={hasPermission('ACCESS_CATEGORY_CREATE')}
          onNewCategory={(category) => void desk.takeCategory(category)}
        />
        <PricingCard {...given} canSeeCost={hasPermission('ACCESS_PRODUCT_COST_VIEW')} />
        <CodesCard {...given} rules={codeRulesOf(product, settings)} />
        <DetailsCard {...given} />
      </LongForm>
      <OverlayLoader show={takesLong} text={t('catalog.saving')} />
    </div>
  );
}
