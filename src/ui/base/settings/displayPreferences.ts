// How the billing screens look on this counter. An owner may save a layout for all tills; until then, and for settings of a single counter,
// the counter's own choice applies.

import type { JsonRecord } from '../../../rules/values.ts';
import type { PageStore } from '../pageStore.ts';
import { BillingLayoutKey, type BusinessSettings } from './businessSettings.ts';

export const CARD_SIZES = Object.freeze(['small', 'medium', 'large'] as const);
export type CardSize = (typeof CARD_SIZES)[number];

/** The layouts of the item table on the counter's billing screen. */
export const COUNTER_TABLE_LAYOUTS = Object.freeze(['full', 'compact', 'card', 'professional'] as const);
export type CounterTableLayout = (typeof COUNTER_TABLE_LAYOUTS)[number];

export const TOAST_CORNERS = Object.freeze(['top-right', 'top-left', 'bottom-right', 'bottom-left'] as const);
export type ToastCorner = (typeof TOAST_CORNERS)[number];

export type ChangeDueDisplay = 'banner' | `toast-${ToastCorner}`;

export const PAYMENT_SUCCESS_DESIGNS = 5;
export const MAX_EXTRA_END_LINES = 5;

export interface DisplayPreferences {
  showPriceOnCard(): boolean;
  showStockOnCard(): boolean;
  showBarcodeOnCard(): boolean;
  cartShowUnit(): boolean;
  cartShowSku(): boolean;
  cartShowBarcode(): boolean;
  showPaymentSuccess(): boolean;
  /** 1 to 5. */
  getPaymentSuccessDesign(): number;
  getChangeDueDisplay(): ChangeDueDisplay;
  getShowProductImage(): boolean;
  setShowProductImage(on: boolean): void;
  getShowCartImage(): boolean;
  setShowCartImage(on: boolean): void;
  getCardSize(): CardSize;
  setCardSize(size: CardSize): void;
  getCartDisplay(): string;
  setCartDisplay(display: string): void;
  getRightHandUx(): boolean;
  setRightHandUx(on: boolean): void;
  getCounterTableLayout(): CounterTableLayout;
  setCounterTableLayout(layout: CounterTableLayout): void;
  getChangeDueToastCorner(): ToastCorner;
  setChangeDueToastCorner(corner: ToastCorner): void;
  getExtraEndLines(): number;
  setExtraEndLines(lines: number): void;
  /** True when this counter has a choice of its own for a setting that an owner can save for all tills. */
  hasLocalDisplayPrefs(): boolean;
  /** This counter's choices, in the words in which the server stores them. */
  readLocalDisplayPrefs(): JsonRecord;
}

interface SharedSwitch {
  readonly setting: string;
  readonly key: string;
  readonly usual: boolean;
}

const SWITCHES = {
  showPriceOnCard: { setting: BillingLayoutKey.SHOW_PRICE_ON_CARD, key: 'posShowPriceOnCard', usual: true },
  showStockOnCard: { setting: BillingLayoutKey.SHOW_STOCK_ON_CARD, key: 'posShowStockOnCard', usual: false },
  showBarcodeOnCard: { setting: BillingLayoutKey.SHOW_BARCODE_ON_CARD, key: 'posShowBarcodeOnCard', usual: false },
  cartShowUnit: { setting: BillingLayoutKey.CART_SHOW_UNIT, key: 'posShowCartUnit', usual: true },
  cartShowSku: { setting: BillingLayoutKey.CART_SHOW_SKU, key: 'posShowCartSku', usual: false },
  cartShowBarcode: { setting: BillingLayoutKey.CART_SHOW_BARCODE, key: 'posShowCartBarcode', usual: false },
  showPaymentSuccess: { setting: BillingLayoutKey.SHOW_PAYMENT_SUCCESS, key: 'posShowPaymentSuccess', usual: true },
} as const satisfies Record<string, SharedSwitch>;

const DESIGN = 'paymentSuccessDesign';
const CHANGE_DUE = 'changeDueDisplay';
const CHANGE_DUE_CORNER = 'changeDueToastCorner';
const EXTRA_END_LINES = 'printer.extraEndLines';
const LOCAL_DISPLAY_PREF_KEYS = [...Object.values(SWITCHES).map(({ key }) => key), DESIGN, CHANGE_DUE];

const oneOf = <Word extends string>(words: readonly Word[], word: string | null): Word | null =>
  words.find((each) => each === word) ?? null;

export function createDisplayPreferences(store: PageStore, settings: BusinessSettings): DisplayPreferences {
  const { savedLayoutSetting } = settings;
  const isOn = (key: string, usual: boolean) => (usual ? store.get(key) !== '0' : store.get(key) === '1');
  const put = (key: string) => (value: string) => void store.set(key, value);
  const turn = (key: string) => (on: boolean) => void store.set(key, on ? '1' : '0');
  const shared =
    ({ setting, key, usual }: SharedSwitch) =>
    () => {
      const saved = savedLayoutSetting(setting);
      return saved === null ? isOn(key, usual) : saved === '1';
    };

  const localDesign = () => Number(store.get(DESIGN)) || 1;
  const localChangeDue = () => store.get(CHANGE_DUE) ?? '';
  const localCorner = () => oneOf(TOAST_CORNERS, localChangeDue().replace(/^toast-/, ''));
  const getChangeDueToastCorner = () => oneOf(TOAST_CORNERS, store.get(CHANGE_DUE_CORNER)) ?? localCorner() ?? 'top-right';

  return Object.freeze<DisplayPreferences>({
    showPriceOnCard: shared(SWITCHES.showPriceOnCard),
    showStockOnCard: shared(SWITCHES.showStockOnCard),
    showBarcodeOnCard: shared(SWITCHES.showBarcodeOnCard),
    cartShowUnit: shared(SWITCHES.cartShowUnit),
    cartShowSku: shared(SWITCHES.cartShowSku),
    cartShowBarcode: shared(SWITCHES.cartShowBarcode),
    showPaymentSuccess: shared(SWITCHES.showPaymentSuccess),
    getPaymentSuccessDesign() {
      const saved = Number(savedLayoutSetting(BillingLayoutKey.PAYMENT_SUCCESS_DESIGN));
      return saved >= 1 && saved <= PAYMENT_SUCCESS_DESIGNS ? saved : localDesign();
    },
    getChangeDueDisplay() {
      const saved = savedLayoutSetting(BillingLayoutKey.CHANGE_DUE_DISPLAY);
      if (saved !== null) return ['1', 'toast'].includes(saved.toLowerCase()) ? `toast-${getChangeDueToastCorner()}` : 'banner';
      return localChangeDue().startsWith('toast') ? `toast-${localCorner() ?? getChangeDueToastCorner()}` : 'banner';
    },
    getShowProductImage: () => isOn('posShowProductImage', true),
    setShowProductImage: turn('posShowProductImage'),
    getShowCartImage: () => isOn('posShowCartImage', true),
    setShowCartImage: turn('posShowCartImage'),
    getCardSize: () => oneOf(CARD_SIZES, store.get('posCardSize')) ?? 'medium',
    setCardSize: put('posCardSize'),
    getCartDisplay: () => store.get('posCartDisplay') ?? 'detailed',
    setCartDisplay: put('posCartDisplay'),
    getRightHandUx: () => isOn('posRightHandUX', false),
    setRightHandUx: turn('posRightHandUX'),
    getCounterTableLayout: () => oneOf(COUNTER_TABLE_LAYOUTS, store.get('counterTableLayout')) ?? 'full',
    setCounterTableLayout: put('counterTableLayout'),
    getChangeDueToastCorner,
    setChangeDueToastCorner: put(CHANGE_DUE_CORNER),
    getExtraEndLines() {
      const lines = Number(store.get(EXTRA_END_LINES));
      return Number.isInteger(lines) && lines > 0 ? Math.min(lines, MAX_EXTRA_END_LINES) : 0;
    },
    setExtraEndLines: (lines) => put(EXTRA_END_LINES)(String(Math.min(MAX_EXTRA_END_LINES, Math.max(0, Math.trunc(lines) || 0)))),
    hasLocalDisplayPrefs: () => LOCAL_DISPLAY_PREF_KEYS.some((key) => store.get(key) !== null),
    readLocalDisplayPrefs: () => ({
      ...Object.fromEntries(Object.entries(SWITCHES).map(([name, { key, usual }]) => [name, isOn(key, usual)])),
      paymentSuccessDesign: localDesign(),
      changeDueDisplay: localChangeDue().startsWith('toast') ? 1 : 0,
    }),
  });
}
