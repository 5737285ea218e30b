import { Circle, Hexagon, Square, Sun } from 'lucide-react';
import { useId } from 'react';
import { useGroupNaming } from '../../../../kit/fields/fieldContext.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';

interface ShapeChoiceProps {
  readonly shape: number;
  readonly onChange: (shape: number) => void;
}

const SHAPES = [
  { shape: 1, name: 'catalog.square', icon: <Square /> },
  { shape: 2, name: 'catalog.circle', icon: <Circle /> },
  { shape: 3, name: 'catalog.sun', icon: <Sun /> },
  { shape: 4, name: 'catalog.hexagon', icon: <Hexagon /> },
] as const;

export function ShapeChoice({ shape: chosen, onChange }: ShapeChoiceProps) {
  const { t } = useLanguage();
  const group = useId();
  return (
    <div className="swatches shapes" role="radiogroup" {...useGroupNaming(undefined)}>
      {SHAPES.map(({ shape, name, icon }) => (
        <label key={shape} title={t(name)}>
          <input type="radio" name={group} aria-label={t(name)} checked={shape === chosen} onChange={() => onChange(shape)} />
          <span>{icon}</span>
        </label>
      ))}
    </div>
  );
}
