import { Banknote, NotebookTabs, ShoppingBag, Smartphone } from 'lucide-react';
import { useState } from 'react';
import type { DigitGroups } from '../kit/base/digitGroups.ts';
import { DigitGroupsContext } from '../kit/base/digitGroupsContext.tsx';
import { Button } from '../kit/buttons/Button.tsx';
import { Money } from '../kit/data/Money.tsx';
import { MoneyFigure } from '../kit/data/MoneyFigure.tsx';
import { BarButton } from '../kit/sell/BarButton.tsx';
import { type CartDetail, CartLine } from '../kit/sell/CartLine.tsx';
import { CartLines, type CartLinesProps } from '../kit/sell/CartLines.tsx';
import { CategoryPills } from '../kit/sell/CategoryPills.tsx';
import { GoodsPicture } from '../kit/sell/GoodsPicture.tsx';
import { PayButton } from '../kit/sell/PayButton.tsx';
import { PickRow } from '../kit/sell/PickRow.tsx';
import { ProductCard } from '../kit/sell/ProductCard.tsx';
import { StockBadge } from '../kit/sell/StockBadge.tsx';
import { SumList } from '../kit/sell/SumList.tsx';
import { TenderButton } from '../kit/sell/TenderButton.tsx';
import { TotalsBlock } from '../kit/sell/TotalsBlock.tsx';
import { Example } from './Example.tsx';
import { FullTill } from './FullTill.tsx';
import { PHOTOS } from './photos.ts';
import type { SectionProps } from './samples.ts';
import { sellTexts } from './texts/sellTexts.ts';

type Texts = (typeof sellTexts)['en'];

const NARROW = 340;
const LOST_PHOTO = 'data:image/png,none';
const LONG_AMOUNTS = ['₹0.00', '₹9999.99', '₹98765.25', '₹1234587.50', '₹999999999.99'];
const DINARS = ['KWD 0.005', 'KWD 1234567.146', '-KWD 1234567.146', 'د.ك 1234567.146'];
const look = { shape: 'square', colour: '#2c86c7', onPress: () => {} } as const;

export function SellSection({ texts }: SectionProps) {
  const t = texts(sellTexts);
  return (
    <>
      <Cards t={t} />
      <Example name="CartLine" kind="detailed" width={376}>
        <Bill t={t} density="detailed" />
      </Example>
      <Example name="CartLine" kind="comfort" width={376}>
        <Bill t={t} density="comfort" />
      </Example>
      <Example name="CartLine" kind="compact" width={376}>
        <Bill t={t} density="compact" />
      </Example>
      <Example name="CategoryPills" width={500}>
        <Pills t={t} />
      </Example>
      <Example name="TenderButton" width={500}>
        <Tenders t={t} />
      </Example>
      <Example name="TotalsBlock" kind="PayButton" width={400}>
        <TotalsBlock
          sums={[
            { label: t.subtotal, amount: '₹610.00' },
            { label: t.itemDiscount, amount: '-₹12.40', less: true },
            { label: t.taxIncluded, amount: '₹33.32', faint: true },
            { label: t.taxRow, amount: '₹0.00' },
          ]}
          label={t.total}
          note={t.items}
          total="₹598.00"
        >
          <PayButton text={t.payment} amount="₹598.00" shortcut="F7" />
        </TotalsBlock>
      </Example>
      <Example name="TotalsBlock" kind="nothing to pay" width={400}>
        <TotalsBlock
          sums={[
            { label: t.subtotal, amount: '₹0.00' },
            { label: t.taxRow, amount: '₹0.00' },
          ]}
          label={t.total}
          note={t.noItems}
          total="₹0.00"
        >
          <PayButton text={t.payment} shortcut="F7" disabled />
        </TotalsBlock>
      </Example>
      <BesideTheBill t={t} />
      {LONG_AMOUNTS.map((amount) => (
        <NarrowCart key={amount} t={t} amount={amount} digitGroups="lakhs" />
      ))}
      {DINARS.map((amount) => (
        <NarrowCart key={amount} t={t} amount={amount} digitGroups="thousands" />
      ))}
      <Example name="Speed" width={1000}>
        <SpeedTrial t={t} />
      </Example>
    </>
  );
}

function BesideTheBill({ t }: { readonly t: Texts }) {
  const [picked, setPicked] = useState(true);
  return (
    <>
      <Example name="BarButton">
        <BarButton icon={<ShoppingBag />} text={t.cart} count={2} />
        <BarButton icon={<NotebookTabs />} text={t.credit} done />
        <BarButton icon={<Banknote />} text={t.cash} disabled />
      </Example>
      <Example name="PickRow" width={376}>
        <div>
          <PickRow name={t.lessSugar} checked={picked} onChange={setPicked}>
            <Money amount="+₹20.00" />
          </PickRow>
          <PickRow name={t.chai} help={t.twoPieces} checked={!picked} onChange={(on) => setPicked(!on)} />
        </div>
      </Example>
      <Example name="SumList" width={376}>
        <SumList
          rows={[
            { label: t.subtotal, amount: '₹1234567.50' },
            { label: t.itemDiscount, amount: '-₹12.40', bad: true },
          ]}
          total={{ label: t.total, amount: '₹1234555.10' }}
        />
      </Example>
    </>
  );
}

function Cards({ t }: { readonly t: Texts }) {
  return (
    <>
      <Example name="ProductCard" kind="small · medium · large" width={500}>
        <div className="cards">
          <ProductCard {...look} id="1" name={t.chai} price="₹25.00" photo={PHOTOS.chai} size="small" categoryColour="#8a5a2b" />
          <ProductCard
            {...look}
            id="2"
            name={t.butter}
            price="₹62.00"
            photo={PHOTOS.butter}
            discount="10%"
            inCart="2"
            categoryColour="#2c86c7"
          />
          <ProductCard
            {...look}
            id="3"
            name={t.juice}
            price="₹120.00"
            photo={PHOTOS.juice}
            inCart="1"
            size="large"
            categoryColour="#139a9a"
          />
        </div>
      </Example>
      <Example name="ProductCard" kind="with all details · without picture" width={500}>
        <div className="cards">
          <ProductCard
            {...look}
            id="4"
            name={t.paneer}
            localName={t.localPaneer}
            price="₹95.00"
            stock={<StockBadge left={4} text={`${t.stock}: 4`} />}
            code="8901234500112"
            photo={PHOTOS.paneer}
            categoryColour="#2c86c7"
          />
          <ProductCard
            {...look}
            id="5"
            name={t.curd}
            price="₹45.00"
            stock={<StockBadge left={0} text={`${t.stock}: 0`} />}
            discount="5%"
            inCart="3"
            categoryColour="#2c86c7"
            withPicture={false}
          />
          <ProductCard
            {...look}
            id="6"
            name={t.dal}
            price="₹168.00"
            stock={<StockBadge left={42} text={`${t.stock}: 42`} />}
            categoryColour="#b58a2a"
            withPicture={false}
          />
        </div>
      </Example>
      <Example name="ProductCard" kind="as narrow as it gets" width={346}>
        <div className="cards">
          <ProductCard {...look} id="7" name={t.butter} price="₹1234567.89" discount="10%" inCart="12.75" photo={PHOTOS.butter} />
          <ProductCard {...look} id="8" name={t.dal} price="₹999999999.99" letters="To" shape="circle" />
          <DigitGroupsContext value="thousands">
            <ProductCard {...look} id="9" name={t.juice} price="KWD 1234567.146" photo={LOST_PHOTO} letters="Or" />
          </DigitGroupsContext>
        </div>
      </Example>
      <Example name="GoodsPicture" kind="without photo">
        <GoodsPicture shape="square" colour="#cdb58c" letters="Ca" />
        <GoodsPicture shape="circle" colour="#2c86c7" letters="To" />
        <GoodsPicture shape="hexagon" colour="#b6487e" letters="Gi" />
        <GoodsPicture shape="sun" colour="#d9a02b" letters="Te" photo={LOST_PHOTO} />
      </Example>
    </>
  );
}

function Bill({ t, density }: { readonly t: Texts; readonly density: CartLinesProps['density'] }) {
  const [selected, setSelected] = useState('2');
  const [left, setLeft] = useState(['1', '2', '3']);
  const lines: Readonly<Record<string, { name: string; total: string; photo?: string; details: readonly CartDetail[] }>> = {
    1: {
      name: t.coffee,
      total: '120.00',
      photo: PHOTOS.coffee,
      details: [
        { kind: 'quantity', text: t.twoPieces },
        { kind: 'extra', text: t.oatMilk, amount: '40.00' },
        { kind: 'extra', text: t.lessSugar },
      ],
    },
    2: {
      name: t.butter,
      total: '111.60',
      photo: PHOTOS.butter,
      details: [
        { kind: 'quantity', text: t.twoPacks },
        { kind: 'code', text: t.sku },
        { kind: 'discount', text: t.discount, amount: '-12.40' },
        { kind: 'tax', text: t.tax, amount: '11.96' },
      ],
    },
    3: {
      name: `${t.dal} · ${t.butter} · ${t.paneer}`,
      total: '999999999.99',
      details: [{ kind: 'quantity', text: t.twoPieces }],
    },
  };
  return (
    <CartLines label={t.cart} density={density}>
      {left.map((id, at) => {
        const { photo, ...line } = lines[id]!;
        return (
          <CartLine
            key={id}
            {...line}
            id={id}
            number={at + 1}
            picture={{ photo, shape: 'hexagon', colour: '#b6487e', letters: 'To' }}
            selected={selected === id}
            onSelect={setSelected}
            onRemove={(gone) => setLeft(left.filter((one) => one !== gone))}
            removeLabel={t.remove}
          />
        );
      })}
    </CartLines>
  );
}

function Pills({ t }: { readonly t: Texts }) {
  const [chosen, setChosen] = useState<string | null>('favourites');
  const names = { cafe: t.cafe, bakery: t.bakery, dairy: t.dairy, fruit: t.fruit, staples: t.staples, sweets: t.sweets };
  const categories = [
    { id: 'favourites', text: t.favourites },
    { id: null, text: t.all },
    ...Object.entries(names).map(([id, text]) => ({ id, text })),
  ];
  return <CategoryPills label={t.categories} categories={categories} chosen={chosen} onChoose={setChosen} />;
}

function Tenders({ t }: { readonly t: Texts }) {
  const [type, setType] = useState('cash');
  const way = (name: string) => ({ on: type === name, onClick: () => setType(name) });
  return (
    <div className="tender-buttons">
      <TenderButton {...way('cash')} icon={<Banknote />} name={t.cash} shortcut="F1" />
      <TenderButton {...way('upi')} icon={<Smartphone />} name={t.upi} shortcut="F2" />
      <TenderButton {...way('credit')} icon={<NotebookTabs />} name={t.credit} needs={t.customerReq} shortcut="F5" />
      <TenderButton icon={<Banknote />} name={t.cash} disabled />
      <div className="quick">
        <Button className="mid">
          <MoneyFigure amount="₹500.00" inButton />
        </Button>
        <Button className="mid">
          <MoneyFigure amount="₹1234567.89" inButton />
        </Button>
        <Button className="mid">{t.exact}</Button>
      </div>
    </div>
  );
}

interface NarrowCartProps {
  readonly t: Texts;
  readonly amount: string;
  readonly digitGroups: DigitGroups;
}

function NarrowCart({ t, amount, digitGroups }: NarrowCartProps) {
  return (
    <DigitGroupsContext value={digitGroups}>
      <Example name="TotalsBlock" kind="in the narrowest cart" width={NARROW}>
        <TotalsBlock sums={[{ label: t.subtotal, amount }]} label={t.total} note={t.manyItems} total={amount}>
          <PayButton text={t.payment} amount={amount} shortcut="F7" />
        </TotalsBlock>
      </Example>
    </DigitGroupsContext>
  );
}

function SpeedTrial({ t }: { readonly t: Texts }) {
  const [open, setOpen] = useState(false);
  if (!open) return <Button onClick={() => setOpen(true)}>{t.busyTill}</Button>;
  return <FullTill name={t.coffee} cart={t.cart} remove={t.remove} />;
}
