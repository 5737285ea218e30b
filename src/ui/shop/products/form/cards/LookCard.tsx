import { Trash2, Upload } from 'lucide-react';
import { useRef } from 'react';
import { COLOUR_CHOICES } from '../../../../base/choices/serverCodes.ts';
import { Sheet } from '../../../../frame/pages/Sheet.tsx';
import { IconButton } from '../../../../kit/buttons/IconButton.tsx';
import { ColourSwatches } from '../../../../kit/choices/ColourSwatches.tsx';
import { FileButton } from '../../../../kit/choices/FileButton.tsx';
import { IMAGE_ACCEPT } from '../../../../kit/choices/pictures/imageRules.ts';
import { RadioCards } from '../../../../kit/choices/RadioCards.tsx';
import { Field } from '../../../../kit/fields/Field.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { ProductPicture } from '../productValues.ts';
import type { CardProps } from './cardProps.ts';
import { ShapeChoice } from './ShapeChoice.tsx';

interface LookCardProps extends CardProps {
  readonly picture: ProductPicture;
  readonly onPicture: (file: File) => void;
  readonly onRemove: () => void;
}

/** How the product looks on the till: a shape in a colour, or a picture. */
export function LookCard({ values, fill, picture, onPicture, onRemove }: LookCardProps) {
  const { t } = useLanguage();
  const { showsPicture, colour, shape } = values;
  const choice = useRef<HTMLDivElement>(null);
  const remove = () => {
    choice.current?.querySelector<HTMLElement>('[type="file"]')?.focus(); // the Remove button disappears with the picture, and its focus too
    onRemove();
  };
  return (
    <Sheet title={t('catalog.display')}>
      <RadioCards
        plain
        label={t('catalog.displayType')}
        options={[
          { value: 'shape', text: t('catalog.colorShape') },
          { value: 'picture', text: t('catalog.image') },
        ]}
        value={showsPicture ? 'picture' : 'shape'}
        onChange={(kind) => fill({ showsPicture: kind === 'picture' })}
      />
      {showsPicture ? (
        <div className="picture" ref={choice}>
          {picture.shown && (
            <figure>
              <img src={picture.shown} alt={t('catalog.preview')} />
              <IconButton label={t('catalog.removePhoto')} onClick={remove}>
                <Trash2 />
              </IconButton>
            </figure>
          )}
          {picture.isRemoved && !picture.shown && <p role="status">{t('catalog.photoWillBeRemoved')}</p>}
          <FileButton accept={IMAGE_ACCEPT} onFile={onPicture} icon={<Upload />}>
            {t('catalog.productImage')}
          </FileButton>
          <small>{t('catalog.imageRecommended')}</small>
        </div>
      ) : (
        <>
          <Field label={t('catalog.color')}>
            <ColourSwatches
              colours={COLOUR_CHOICES.map((value) => ({ value, colour: value, name: value }))}
              value={COLOUR_CHOICES.find((choice) => choice === colour) ?? null}
              onChange={(next) => fill({ colour: next })}
            />
          </Field>
          <Field label={t('catalog.shape')}>
            <ShapeChoice shape={shape} onChange={(next) => fill({ shape: next })} />
          </Field>
        </>
      )}
    </Sheet>
  );
}
