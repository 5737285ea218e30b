import { selectedModifiersList } from '../dialogs/chosenModifiers.ts';
import { ModifiersDialog } from '../dialogs/ModifiersDialog.tsx';
import { WeightEntryDialog } from '../dialogs/WeightEntryDialog.tsx';
import type { Picking, ProductQuestion } from './picking.ts';

export interface ProductQuestionDialogProps {
  readonly question: ProductQuestion;
  readonly desk: Pick<Picking, 'takeModifiers' | 'takeWeight'>;
  readonly onClose: () => void;
}

export function ProductQuestionDialog({ question, desk, onClose }: ProductQuestionDialogProps) {
  const { product } = question;
  if (question.kind === 'weight') return <WeightEntryDialog product={product} onConfirm={desk.takeWeight} onClose={onClose} />;
  return (
    <ModifiersDialog
      product={{ name: product.title, salesPrice: product.sellingPrice }}
      modifiers={question.groups}
      onConfirm={(selection) => desk.takeModifiers(selectedModifiersList(selection))}
      onClose={onClose}
    />
  );
}
