// Creates or changes a product, which reaches the server at once or not at all. An update replaces the whole record there, so the form never
// opens with a part of one: saving would remove whatever the form did not know.

import type { Category } from '../../../../rules/shop/products/optionRecords.ts';
import type { Product } from '../../../../rules/shop/products/productRecord.ts';
import { type WholeProduct, wholeProductOf } from '../../../../rules/shop/products/wholeProduct.ts';
import { DEFAULT_COLOUR } from '../../../base/choices/serverCodes.ts';
import { createView, type Desk } from '../../../base/desk.ts';
import type { Said } from '../../../base/said.ts';
import type { Shop } from '../../../base/shop.ts';
import { onCatalogChange } from '../../../base/status/catalogChange.ts';
import { type ChoiceLists, type ListCalls, NO_CHOICES, readChoiceLists } from './choiceLists.ts';
import { codeRulesOf, productProblems } from './productProblems.ts';
import { type NewPicture, type ProductPicture, type ProductValues, pictureOf, SQUARE, valuesOf } from './productValues.ts';
import { createProductWriter, type ProductWriterDeps } from './productWriter.ts';
import { type SaveRefusal, saveRefusalOf } from './saveRefusal.ts';

export interface ProductFormView extends SaveRefusal {
  readonly state: 'loading' | 'failed' | 'ready';
  readonly lists: ChoiceLists;
  /** The product as it is stored; null for a new one. */
  readonly product: WholeProduct | null;
  readonly values: ProductValues;
  readonly picture: ProductPicture;
  /** Once it is "saved", the page returns to the list by itself, and nothing can be saved again. */
  readonly progress: 'typing' | 'saving' | 'saved';
  readonly asks: 'zeroPrice' | 'photo' | null;
  readonly news: FormNews | null;
}

export interface FormNews {
  readonly type: 'success' | 'error';
  readonly words: readonly Said[];
}

export interface SaveOptions {
  /** The user has confirmed that the product costs nothing. */
  readonly zeroPrice?: boolean;
  /** A photo has filled in values that nobody has checked. */
  readonly isUnchecked?: boolean;
}

export interface ProductFormDesk extends Desk<ProductFormView> {
  open(): () => void;
  load(): Promise<void>;
  fill(answers: Partial<ProductValues>): void;
  /** `reading` resolves to null when the file is no picture, or can't be made small enough. */
  takePicture(reading: Promise<NewPicture | null>): Promise<void>;
  removePicture(): void;
  fillFromPhoto(answers: Partial<ProductValues>): void;
  /** Never replaces a picture that the user has chosen. */
  takePacketPicture(chosen: NewPicture): void;
  dropPacketPicture(): void;
  /** Adds a category that was just created, and chooses it. */
  takeCategory(category: Category): Promise<void>;
  forgetReasons(): void;
  forgetQuestion(): void;
  save(options?: SaveOptions): Promise<void>;
}

export interface FormOpening {
  readonly product: Product | null;
  readonly barcode: string;
  readonly turnOnTracking: boolean;
}

export interface ProductFormDeps extends ProductWriterDeps, Pick<Shop, 'money' | 'settings' | 'status' | 'timers'> {
  readonly catalog: ListCalls & ProductWriterDeps['catalog'];
  readonly onDone: () => void;
}

const SUCCESS_SEEN_MS = 800;
const FAILURE_READ_MS = 1800;

const NO_PICTURE: ProductPicture = pictureOf(null);
const NOTHING_WRONG: SaveRefusal = Object.freeze({ reasons: [], wrong: [], nameProblem: null });

/** The problems that are cleared when a field changes; a field that is not listed clears none. */
const TAKEN_BACK: Partial<Record<keyof ProductValues, Partial<SaveRefusal>>> = {
  name: NOTHING_WRONG,
  localName: { reasons: [] },
  categoryId: { reasons: [], wrong: [] },
  unitId: { reasons: [], wrong: [] },
  price: { reasons: [], wrong: [] },
};

const takenBackBy = (answers: Partial<ProductValues>): Partial<SaveRefusal> =>
  Object.assign({}, ...Object.keys(answers).map((field) => TAKEN_BACK[field as keyof ProductValues]));

export function createProductFormDesk(opening: FormOpening, deps: ProductFormDeps): ProductFormDesk {
  const { catalog, money, settings, status, timers, log, onDone } = deps;
  const writer = createProductWriter(deps);
  const startOf = (product: WholeProduct | null) => ({
    product,
    values: valuesOf(product, { ...opening, decimals: money.getMoneyDecimals() }),
    picture: pictureOf(product),
  });
  const { change, view, subscribe } = createView<ProductFormView>({
    state: 'loading',
    lists: NO_CHOICES,
    ...startOf(null),
    ...NOTHING_WRONG,
    progress: 'typing',
    asks: null,
    news: null,
  });
  let isOpen = false;
  let loads = 0;
  let made: readonly Category[] = []; // categories created here, which can be chosen before any list has them
  let leaving: unknown = null; // the timer that leaves the page after saving
  let reading: Promise<NewPicture | null> | null = null; // the picture that was chosen last, while it is being read

  const withPicture = (chosen: NewPicture, isFromPacket: boolean): ProductPicture => ({
    shown: chosen.dataUrl,
    ext: chosen.ext,
    chosen,
    isRemoved: view().picture.isRemoved,
    isFromPacket,
  });

  async function wholeProduct(): Promise<WholeProduct | null> {
    const { product } = opening;
    if (product === null) return null;
    const { serverId } = product;
    const whole = wholeProductOf(product) ?? (serverId && wholeProductOf(await catalog.getProduct(serverId)));
    if (!whole) throw new Error('Only a part of the product is known');
    return whole;
  }

  async function saveAll(): Promise<void> {
    const { values, picture, product } = view();
    const serverId = await writer.write(values, picture, product);
    const done = product ? 'catalog.productUpdated' : 'catalog.productCreated';
    change({ news: { type: 'success', words: [{ key: done, values: { name: values.name.trim() } }] } });
    const refusal = await writer.writeLocalName(serverId, values.localName, product?.localName ?? '');
    if (refusal !== null) change({ news: { type: 'error', words: ['addons.localNameNotSaved', { words: refusal }] } });
    change({ progress: 'saved' });
    if (isOpen) leaving = timers.setTimeout(onDone, SUCCESS_SEEN_MS + (refusal === null ? 0 : FAILURE_READ_MS));
  }

  function withMade(lists: ChoiceLists): ChoiceLists {
    const missing = made.filter(({ uuid }) => !lists.categories.some((known) => known.uuid === uuid));
    return { ...lists, categories: [...lists.categories, ...missing] };
  }

  async function load(): Promise<void> {
    const load = ++loads;
    change({ state: 'loading' });
    try {
      const [lists, product] = await Promise.all([readChoiceLists(catalog), wholeProduct()]);
      if (load === loads) change({ state: 'ready', lists, ...startOf(product) });
    } catch (error) {
      log('product.formNotLoaded', { error: String(error) });
      if (load === loads) change({ state: 'failed' });
    }
  }

  /** Reads the lists again, and keeps what is typed. */
  async function readListsAgain(): Promise<void> {
    if (view().state !== 'ready') return load();
    const own = ++loads;
    try {
      const lists = await readChoiceLists(catalog);
      if (own === loads) change({ lists: withMade(lists) });
    } catch (error) {
      log('product.listsNotRead', { error: String(error) });
    }
  }

  return Object.freeze<ProductFormDesk>({
    view,
    subscribe,
    load,
    open() {
      isOpen = true;
      void load();
      const stop = onCatalogChange(status, () => void readListsAgain());
      return () => {
        stop();
        isOpen = false;
        timers.clearTimeout(leaving);
      };
    },
    fill(answers) {
      const follows: Partial<ProductValues> = {
        ...(answers.byWeight && { modifierIds: [] }),
        ...(answers.showsPicture && { colour: DEFAULT_COLOUR, shape: SQUARE }),
      };
      change({ values: { ...view().values, ...answers, ...follows }, ...takenBackBy(answers) });
    },
    async takePicture(file) {
      reading = file;
      const chosen = await file;
      if (reading !== file) return;
      reading = null;
      if (chosen === null) return change({ reasons: [{ key: 'catalog.imageTypeError' }] });
      change({ reasons: [], picture: withPicture(chosen, false) });
    },
    removePicture() {
      reading = null;
      change({ picture: { ...NO_PICTURE, isRemoved: view().product !== null } });
    },
    fillFromPhoto: (answers) => change({ values: { ...view().values, ...answers }, ...NOTHING_WRONG }),
    takePacketPicture(chosen) {
      const { picture, values } = view();
      if (picture.chosen && !picture.isFromPacket) return;
      change({ picture: withPicture(chosen, true), values: { ...values, showsPicture: true } });
    },
    dropPacketPicture() {
      const { picture, values } = view();
      if (picture.isFromPacket) change({ picture: NO_PICTURE, values: { ...values, showsPicture: false } });
    },
    async takeCategory(category) {
      made = [...made, category];
      const news = { key: 'catalog.categoryCreated', values: { name: category.name } } as const;
      change({
        lists: withMade(view().lists),
        values: { ...view().values, categoryId: category.uuid },
        reasons: [],
        wrong: [],
        news: { type: 'success', words: [news] },
      });
      await readListsAgain();
    },
    forgetReasons: () => change({ reasons: [], wrong: [] }),
    forgetQuestion: () => change({ asks: null }),
    async save({ zeroPrice = false, isUnchecked = false } = {}) {
      const { state, progress, values, product } = view();
      if (state !== 'ready' || progress !== 'typing') return;
      const problems = productProblems(values, codeRulesOf(product, settings));
      change({ ...NOTHING_WRONG, reasons: problems, wrong: problems.map(({ field }) => field), asks: null });
      if (problems.length > 0) return;
      if (!zeroPrice && Number(values.price) === 0) return change({ asks: 'zeroPrice' });
      if (isUnchecked) return change({ asks: 'photo' });
      change({ progress: 'saving' });
      try {
        if (reading && (await reading) === null) return; // `takePicture` has already said why
        await saveAll();
      } catch (error) {
        log('product.notSaved', { error: String(error) });
        change(saveRefusalOf(error));
      } finally {
        if (view().progress === 'saving') change({ progress: 'typing' });
      }
    },
  });
}
