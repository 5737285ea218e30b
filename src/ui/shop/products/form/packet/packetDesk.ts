// Fills in the form of a new product from a photo of its packet. Reading takes seconds in which the user types on: what he has typed by then
// stays, and the answer to a photo that was cancelled or replaced is ignored.

import type { Product } from '../../../../../rules/shop/products/productRecord.ts';
import type { ApiFile } from '../../../../base/api/uploadFile.ts';
import { fileToSend } from '../../../../base/api/uploadFile.ts';
import { createView, type Desk } from '../../../../base/desk.ts';
import type { Shop } from '../../../../base/shop.ts';
import { FileKind, fileKindOf, isTooLarge } from '../../reading/fileKinds.ts';
import { isCancelled, type OcrJobStatus, ocrLanguage, readAnswer, unwrapApiReply } from '../../reading/readerAnswer.ts';
import { waitForOcrJob } from '../../reading/waitForOcrJob.ts';
import type { ProductFormDesk } from '../productFormDesk.ts';
import type { NewPicture } from '../productValues.ts';
import {
  type ConfirmLine,
  currencyCodeOf,
  type FromPhoto,
  fieldsStillFromPhoto,
  mergePhotoFields,
  type PhotoField,
  type PhotoValues,
  type PriceReason,
  photoConfirmRows,
  readPacket,
} from './packetFields.ts';

export interface PhotoFile extends ApiFile {
  readonly size: number;
}

export interface PacketView {
  /** Null while no photo is being read. */
  readonly reading: 'preparing' | 'uploading' | OcrJobStatus | null;
  /** The reason as a word of the server or of this program; null when nothing went wrong. */
  readonly problem: string | null;
  readonly note: 'filled' | 'nothingNew' | null;
  readonly fromPhoto: FromPhoto;
  readonly priceReason: PriceReason | null;
  /** Whether the photo also becomes the picture of the product. */
  readonly usesPhoto: boolean;
  readonly asks:
    | { readonly kind: 'replace'; readonly read: PhotoValues; readonly fields: readonly PhotoField[] }
    | { readonly kind: 'exists'; readonly product: Product; readonly code: string }
    | null;
}

export interface PacketDesk<Photo> extends Desk<PacketView> {
  read(photo: Photo, language: string): Promise<void>;
  cancel(): void;
  usePhoto(uses: boolean): void;
  /** Takes the values of the new photo where an earlier one gave others. */
  replace(): void;
  forgetQuestion(): void;
  forgetProblem(): void;
  /** True when the form holds something from a photo, which the user has to check once more before it is saved. */
  needsPhotoConfirm(): boolean;
  linesToCheck(): readonly ConfirmLine[];
}

export interface PacketDeps<Photo> extends Pick<Shop, 'requestAdapter' | 'money' | 'settings' | 'clock' | 'timers' | 'log'> {
  readonly form: Pick<ProductFormDesk, 'view' | 'fillFromPhoto' | 'takePacketPicture' | 'dropPacketPicture'>;
  readonly catalog: Pick<Shop['calls']['catalog'], 'listProducts'>;
  /** Makes the photo small enough to be sent. */
  readonly shrink: (photo: Photo) => Promise<Photo>;
  readonly pictureOf: (photo: Photo) => Promise<NewPicture | null>;
}

const PACKET_READ_PATH = '/v3/Menu/PacketRead';
const LIMITS = Object.freeze({ pollMs: 2_000, giveUpMs: 120_000, mostMisses: 10 });

/** Its message is the reason why nothing was read. */
class NotRead extends Error {}

export function createPacketDesk<Photo extends PhotoFile>(deps: PacketDeps<Photo>): PacketDesk<Photo> {
  const { form, catalog, requestAdapter, money, settings, clock, timers, log, shrink, pictureOf } = deps;
  const { change, view, subscribe } = createView<PacketView>({
    reading: null,
    problem: null,
    note: null,
    fromPhoto: {},
    priceReason: null,
    usesPhoto: true,
    asks: null,
  });
  let running: AbortController | null = null;
  let lastPicture: NewPicture | null = null;
  let nextQuestion: PacketView['asks'] = null; // asked after the present question is answered

  async function pollPacketJob(jobId: string, signal: AbortSignal): Promise<unknown> {
    const ask = () => unwrapApiReply(requestAdapter.get(`${PACKET_READ_PATH}/${encodeURIComponent(jobId)}`, { signal }));
    const onStatus = (status: OcrJobStatus) => change({ reading: status });
    const end = await waitForOcrJob({ ...LIMITS, ask, signal, onStatus, clock, timers });
    if (end.kind === 'done') return end.result;
    if (end.kind === 'refused') throw new NotRead(end.refusal.reason ?? '');
    return null; // cancelled: nobody waits for the result
  }

  async function upload(photo: Photo, language: string, signal: AbortSignal): Promise<unknown> {
    const body = { file: await fileToSend(photo), fields: { ocrLang: ocrLanguage(language) } };
    const answer = readAnswer((await unwrapApiReply(requestAdapter.post(PACKET_READ_PATH, body, { signal }))) ?? {});
    if ('refusal' in answer) throw new NotRead(answer.refusal.reason ?? '');
    const { id, status, result } = answer.job;
    if (id === undefined && result) return result;
    if (!id) throw new NotRead('lost');
    change({ reading: status });
    return pollPacketJob(id, signal);
  }

  /** Sends the photo and resolves to what was read on it. */
  async function resultOf(photo: Photo, language: string, signal: AbortSignal): Promise<unknown> {
    if (fileKindOf(photo.name, photo.type) !== FileKind.IMAGE) throw new NotRead('wrongType');
    change({ reading: 'preparing' });
    const small = await shrink(photo);
    if (isTooLarge(small.size)) throw new NotRead('tooLarge');
    if (signal.aborted) return null;
    change({ reading: 'uploading' });
    return upload(small, language, signal);
  }

  function fill(read: PhotoValues, replaces: boolean): readonly PhotoField[] {
    const { filled, fromPhoto, conflicts } = mergePhotoFields(form.view().values, view().fromPhoto, read, replaces);
    const hasFilled = Object.keys(filled).length > 0;
    form.fillFromPhoto(filled);
    change({ fromPhoto, note: hasFilled ? 'filled' : conflicts.length > 0 ? null : 'nothingNew' });
    return conflicts;
  }

  async function keepPicture(photo: Photo, signal: AbortSignal): Promise<void> {
    const picture = await pictureOf(photo);
    if (signal.aborted || !picture) return;
    lastPicture = picture;
    if (view().usesPhoto) form.takePacketPicture(picture);
  }

  function askNext(): void {
    change({ asks: nextQuestion });
    nextQuestion = null;
  }

  /** Looks for a product that has this barcode already: the user wants to see that one, not to create it twice. */
  async function findSame(code: string, signal: AbortSignal): Promise<void> {
    if (code === '') return;
    try {
      const product = (await catalog.listProducts()).find(({ barCode }) => barCode.toLowerCase() === code);
      if (!product || signal.aborted) return;
      nextQuestion = { kind: 'exists', product, code };
      if (view().asks === null) askNext();
    } catch (error) {
      log('packet.productsNotRead', { error: String(error) });
    }
  }

  function context() {
    const { categories, units } = form.view().lists;
    const shopCurrency = currencyCodeOf(settings.readBusinessSetting('GENERAL.CURRENCYSYMBOL'));
    return { decimals: money.getMoneyDecimals(), categories, units, shopCurrency };
  }

  const isItsPicture = () => {
    const { values, picture } = form.view();
    return picture.isFromPacket && values.showsPicture && picture.chosen !== null;
  };

  async function readOne(photo: Photo, language: string, signal: AbortSignal): Promise<void> {
    const result = await resultOf(photo, language, signal);
    if (signal.aborted) return;
    const packet = readPacket(result, context());
    if (!packet) throw new NotRead('unreadable');
    const conflicts = fill(packet.values, false);
    change({
      reading: null,
      priceReason: packet.priceReason,
      asks: conflicts.length > 0 ? { kind: 'replace', read: packet.values, fields: conflicts } : null,
    });
    await Promise.all([keepPicture(photo, signal), findSame(packet.values.barcode, signal)]);
  }

  const cancel = () => {
    running?.abort();
    running = null;
    change({ reading: null });
  };

  return Object.freeze<PacketDesk<Photo>>({
    view,
    subscribe,
    open: () => cancel,
    cancel,
    async read(photo, language) {
      running?.abort();
      const own = new AbortController();
      running = own;
      nextQuestion = null;
      change({ reading: null, problem: null, note: null, asks: null });
      try {
        await readOne(photo, language, own.signal);
      } catch (error) {
        if (own.signal.aborted || isCancelled(error)) return;
        log('packet.notRead', { error: String(error) });
        change({ reading: null, note: null, problem: error instanceof NotRead ? error.message : 'noAnswer' });
      } finally {
        if (running === own) running = null;
      }
    },
    usePhoto(usesPhoto) {
      change({ usesPhoto });
      if (!usesPhoto) form.dropPacketPicture();
      else if (lastPicture) form.takePacketPicture(lastPicture);
    },
    replace() {
      const { asks } = view();
      askNext();
      if (asks?.kind === 'replace') fill(asks.read, true);
    },
    forgetQuestion: askNext,
    forgetProblem: () => change({ problem: null }),
    needsPhotoConfirm: () => isItsPicture() || fieldsStillFromPhoto(form.view().values, view().fromPhoto).length > 0,
    linesToCheck: () => photoConfirmRows(form.view().values, view().fromPhoto, isItsPicture(), context()),
  });
}
