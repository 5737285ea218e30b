import type { RightWord } from '../../../../contracts/rights.ts';
import type { BillOption } from '../../../../rules/shop/products/optionRecords.ts';
import { useShop } from '../../../base/ShopProvider.tsx';
import type { NamedForm } from '../../../frame/lists/desk/formDesk.ts';
import { type EditedList, useEditedList } from '../../../frame/lists/useEditedList.tsx';
import type { OptionKind } from './kinds/optionKind.ts';
import { createOptionEditor, createOptionListDesk } from './optionDesks.ts';

export function useOptionList<Row extends BillOption, Form extends NamedForm>(
  kind: OptionKind<Row, Form>,
  code: RightWord,
): EditedList<Row, Form> {
  const shop = useShop();
  return useEditedList(
    code,
    () => createOptionListDesk(kind, shop),
    (list) => createOptionEditor(kind, list, shop),
  );
}
