import { Maximize, Pause, Play, StepBack, StepForward } from 'lucide-react';
import { type CSSProperties, useMemo, useRef, useState } from 'react';
import type { TvRecord } from '../../../../rules/shop/online/store/tvRecord.ts';
import { useShop } from '../../../base/ShopProvider.tsx';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { IconButton } from '../../../kit/buttons/IconButton.tsx';
import { Select } from '../../../kit/choices/Select.tsx';
import { svgDataUrl } from '../../../kit/codes/qrSvg.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { withoutSign } from '../../../locales/withoutSign.ts';
import { storeCode, withoutScheme } from '../storeLook/storeCode.ts';
import { TvScreen } from './slides/TvScreen.tsx';
import { buildTvSlides } from './slides/tvSlides.ts';
import type { TvStore } from './tvMenuDesk.ts';
import { useSlideIndex } from './useSlideIndex.tsx';

const TV_SHAPES = ['16:9', '16:10', '21:9', '4:3', '9:16'] as const;
type Shape = (typeof TV_SHAPES)[number];

export interface TvPreviewProps {
  readonly store: TvStore;
  readonly tv: TvRecord;
  readonly isUnsaved: boolean;
}

/** The shop's own products as the television would show them. */
export function TvPreview({ store: { model, links, qr }, tv, isUnsaved }: TvPreviewProps) {
  const { t } = useLanguage();
  const { log } = useShop();
  const [shape, setShape] = useState<Shape>('16:9');
  const [isPaused, setPaused] = useState(false);
  const frame = useRef<HTMLDivElement>(null);
  const slides = useMemo(() => buildTvSlides(model, tv), [model, tv]);
  const [index, stepBy] = useSlideIndex(slides.length, tv.speed, isPaused);
  const link = links.storeUrl || links.base;
  const code = useMemo(() => {
    const svg = storeCode(link, 'tv', qr, model.shop.name);
    return svg && svgDataUrl(svg);
  }, [link, qr, model.shop.name]);
  const screen: CSSProperties & Record<'--shape', string> = { '--shape': shape.replace(':', '/') };
  const info = t('tvMenu.previewInfo', { count: slides.length, speed: tv.speed });
  const fillScreen = () =>
    frame.current?.requestFullscreen().catch((error) => log('tvMenu.noFullScreen', { error: String(error) }));
  return (
    <Sheet title={t('tvMenu.preview')}>
      <div className="tv-preview">
        <p className="hint">{isUnsaved ? `${info} · ${t('tvMenu.notSaved')}` : info}</p>
        <div ref={frame} className="tv-box" data-uncovered="whole" style={screen}>
          <TvScreen
            store={model}
            tv={tv}
            slides={slides}
            at={index}
            qr={tv.showQr ? code : ''}
            link={withoutScheme(link)}
            paused={isPaused}
          />
        </div>
        <div className="player" dir="ltr">
          <Button kind="outline" size="form" aria-label={t('tvMenu.prev')} onClick={() => stepBy(-1)}>
            <StepBack />
          </Button>
          <Button kind="outline" size="form" className="play" onClick={() => setPaused(!isPaused)}>
            {isPaused ? <Play /> : <Pause />}
            {withoutSign(t(isPaused ? 'tvMenu.play' : 'tvMenu.pause'))}
          </Button>
          <Button kind="outline" size="form" aria-label={t('tvMenu.next')} onClick={() => stepBy(1)}>
            <StepForward />
          </Button>
          <IconButton label={t('tvMenu.fullScreen')} onClick={() => void fillScreen()}>
            <Maximize />
          </IconButton>
        </div>
        <Select
          label={t('tvMenu.shape')}
          value={shape}
          onChange={setShape}
          options={TV_SHAPES.map((value) => ({
            value,
            text: `${value} · ${t(`tvMenu.shape_${value.replace(':', 'x') as '16x9'}`)}`,
          }))}
        />
        <p className="hint">{t('tvMenu.tip')}</p>
      </div>
    </Sheet>
  );
}
