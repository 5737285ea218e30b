// Shows the current shop in the bar of the back office; with several shops it is a button that opens a list of them. The parent
// component carries out the switch.

import { Menu } from '@base-ui/react/menu';
import { ArrowRight, Check, ChevronDown, Store } from 'lucide-react';
import { useState } from 'react';
import { useLayers } from '../kit/base/layers.tsx';
import { Button } from '../kit/buttons/Button.tsx';
import { Tooltip } from '../kit/buttons/Tooltip.tsx';
import { SearchList } from '../kit/choices/SearchList.tsx';
import { Popover } from '../kit/over/Popover.tsx';
import { businessesNamed, type OwnBusiness } from './ownBusiness.ts';
import './businessSwitcher.css';

export interface BusinessSwitcherProps {
  readonly name: string;
  readonly current: string;
  /** All shops that the user can open, including the current one. When empty, only the name is shown. */
  readonly businesses: readonly OwnBusiness[];
  readonly onSwitch: (id: string) => void;
  /** From this number of shops on, the list has a search field. */
  readonly searchFrom: number;
  readonly title: string;
  readonly searchPlaceholder: string;
  readonly nothingFound: string;
  /** Opens the page with all shops. */
  readonly all?: { readonly text: string; readonly onOpen: () => void };
  readonly busy?: boolean;
}

const GAP = 6;
const SHOP = <Store />;

export function BusinessSwitcher(props: BusinessSwitcherProps) {
  const { name, businesses, searchFrom } = props;
  if (name === '') return null;
  if (businesses.length === 0) {
    return (
      <Tooltip text={name}>
        <span className="flat thisShop">
          <Store />
          <span className="cut t" dir="auto">
            {name}
          </span>
        </span>
      </Tooltip>
    );
  }
  return businesses.length < searchFrom ? <ShortList {...props} /> : <LongList {...props} />;
}

function ShopButton({ title, name, busy, ...rest }: Pick<BusinessSwitcherProps, 'title' | 'name' | 'busy'>) {
  const text = `${title}: ${name}`;
  return (
    <Tooltip text={text}>
      <Button {...rest} kind="text" className="thisShop" busy={busy} aria-label={text}>
        <Store />
        <span className="cut t" dir="auto">
          {name}
        </span>
        <ChevronDown />
      </Button>
    </Tooltip>
  );
}

function ShortList({ name, current, businesses, onSwitch, title, all, busy = false }: BusinessSwitcherProps) {
  return (
    <Menu.Root>
      <Menu.Trigger render={<ShopButton title={title} name={name} busy={busy} />} />
      <Menu.Portal container={useLayers()}>
        <Menu.Positioner className="floats" sideOffset={GAP} align="end">
          <Menu.Popup className="pop shops">
            <Menu.RadioGroup value={current} onValueChange={(id) => id !== current && onSwitch(id)}>
              <Menu.GroupLabel render={<p />}>{title}</Menu.GroupLabel>
              {businesses.map(({ id, name: own }) => (
                <Menu.RadioItem key={id} className="opt" value={id} label={own} title={own} closeOnClick>
                  <Store />
                  <span className="grow cut">{own}</span>
                  {id === current && <Check />}
                </Menu.RadioItem>
              ))}
            </Menu.RadioGroup>
            {all && (
              <>
                <Menu.Separator render={<hr />} />
                <Menu.Item className="opt" label={all.text} onClick={all.onOpen}>
                  <span className="grow">{all.text}</span>
                  <ArrowRight />
                </Menu.Item>
              </>
            )}
          </Menu.Popup>
        </Menu.Positioner>
      </Menu.Portal>
    </Menu.Root>
  );
}

function LongList({ name, current, businesses, onSwitch, title, all, busy = false, ...words }: BusinessSwitcherProps) {
  const [open, setOpen] = useState(false);
  const options = businesses.map(({ id, name: own }) => ({ value: id, label: own }));
  const choose = (id: string) => {
    setOpen(false);
    if (id !== current) onSwitch(id);
  };
  return (
    <Popover
      trigger={<ShopButton title={title} name={name} busy={busy} />}
      title={title}
      quiet
      align="end"
      className="shops drop"
      open={open}
      onOpenChange={setOpen}
    >
      <p>{title}</p>
      <SearchList
        find={(search) => businessesNamed(options, search)}
        chosen={current}
        icon={SHOP}
        onChoose={({ value }) => choose(value)}
        searchPlaceholder={words.searchPlaceholder}
        nothingFound={words.nothingFound}
      />
      {all && (
        <>
          <hr />
          <button type="button" className="opt" onClick={all.onOpen}>
            <span className="grow">{all.text}</span>
            <ArrowRight />
          </button>
        </>
      )}
    </Popover>
  );
}
