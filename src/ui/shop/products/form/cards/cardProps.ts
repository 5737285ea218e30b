import type { ChoiceLists } from '../choiceLists.ts';
import type { PhotoField } from '../packet/packetFields.ts';
import type { ProductValues } from '../productValues.ts';

/** The props of every card of the form. */
export interface CardProps {
  readonly values: ProductValues;
  readonly lists: ChoiceLists;
  readonly fill: (answers: Partial<ProductValues>) => void;
  /** Takes the server's name of the field. */
  readonly isWrong: (field: string) => boolean;
  /** The note under a field that a photo has filled in, or has left empty for a reason; null without one. */
  readonly markOf: (field: PhotoField) => string | null;
}
