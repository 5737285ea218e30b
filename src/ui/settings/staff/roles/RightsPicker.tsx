import { useRef } from 'react';
import type { RightGroup } from '../../../../rules/shop/staff/roleRecord.ts';
import { classNames } from '../../../kit/base/classNames.ts';
import { Checkbox } from '../../../kit/choices/Checkbox.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { codesOf, howManyOf, PERMISSION_LABEL_OVERRIDES, withCodes, withoutCodes } from './roles.ts';

export interface RightsPickerProps {
  readonly groups: readonly RightGroup[];
  readonly chosen: readonly string[];
  readonly onChoose: (codes: readonly string[]) => void;
  readonly disabled: boolean;
}

/** All rights, in groups. A list of the groups stays visible beside them, so that a right can be found without reading them all. */
export function RightsPicker({ groups, chosen, onChoose, disabled }: RightsPickerProps) {
  const { t } = useLanguage();
  const sheets = useRef<HTMLDivElement>(null);
  const all = codesOf(groups);
  const held = howManyOf(all, chosen);
  const goTo = (at: number) => {
    const sheet = sheets.current?.children[at];
    sheet?.scrollIntoView({ block: 'start', behavior: 'smooth' });
    sheet?.querySelector('input')?.focus({ preventScroll: true });
  };
  return (
    <section className="rights" aria-label={t('security.permission')}>
      <nav>
        <h3>{t('security.permission')}</h3>
        <Checkbox
          checked={held === all.length}
          some={held > 0 && held < all.length}
          disabled={disabled}
          onChange={(on) => onChoose(on ? all : [])}
        >
          {t('security.selectAll')}
        </Checkbox>
        <ul>
          {groups.map((group, at) => (
            <li key={group.name}>
              <button type="button" onClick={() => goTo(at)}>
                <span>{group.name}</span>
                <HowMany group={group} chosen={chosen} />
              </button>
            </li>
          ))}
        </ul>
      </nav>
      <div ref={sheets}>
        {groups.map((group) => {
          const codes = codesOf([group]);
          const own = howManyOf(codes, chosen);
          return (
            <section key={group.name} aria-label={group.name}>
              <header>
                <h4>{group.name}</h4>
                <HowMany group={group} chosen={chosen} />
                <Checkbox
                  checked={own === codes.length}
                  some={own > 0 && own < codes.length}
                  disabled={disabled}
                  onChange={(on) => onChoose(on ? withCodes(chosen, codes) : withoutCodes(chosen, codes))}
                >
                  {t('security.selectAll')}
                </Checkbox>
              </header>
              <div className="rightButtons">
                {group.rights.map(({ code, title }) => {
                  const isHeld = chosen.includes(code);
                  const own = PERMISSION_LABEL_OVERRIDES[code];
                  return (
                    <button
                      key={code}
                      type="button"
                      aria-pressed={isHeld}
                      disabled={disabled}
                      onClick={() => onChoose(isHeld ? withoutCodes(chosen, [code]) : withCodes(chosen, [code]))}
                    >
                      <i aria-hidden="true" />
                      {own ? t(own) : title}
                    </button>
                  );
                })}
              </div>
            </section>
          );
        })}
      </div>
    </section>
  );
}

function HowMany({ group, chosen }: { readonly group: RightGroup; readonly chosen: readonly string[] }) {
  const codes = codesOf([group]);
  const held = howManyOf(codes, chosen);
  return <b className={classNames('num', held === codes.length && 'whole')}>{`${held}/${codes.length}`}</b>;
}
