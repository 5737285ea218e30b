// What a field passes to the control in it: its name, its help line, and whether its value was refused.

import { createContext, use, useId } from 'react';

export interface FieldState {
  /** For the control that the label belongs to. */
  readonly id: string;
  readonly labelId: string;
  /** Undefined while there is no line below the control. */
  readonly hintId: string | undefined;
  readonly wrong: boolean;
  /** True when no text says what is wrong, so that the control shows a sign. */
  readonly sign: boolean;
  readonly must: boolean;
}

export const FieldContext = createContext<FieldState | null>(null);

/** Null outside of a field: in a tool bar, or in the row of a table. */
export const useField = (): FieldState | null => use(FieldContext);

/** The attributes of a control that is typed into. */
export function useInputNaming() {
  const field = useField();
  if (!field) return {};
  const { id, hintId, wrong, must } = field;
  return { id, 'aria-describedby': hintId, 'aria-invalid': wrong || undefined, 'aria-required': must || undefined };
}

/** The attributes of a button that shows its value: screen readers then read both the label and the value. */
export function useButtonNaming(label: string | undefined) {
  const field = useField();
  const spareId = useId();
  const id = field?.id ?? spareId;
  const valueId = `${id}-value`;
  const names = label === undefined ? field && `${field.labelId} ${id}` : `${id} ${valueId}`; // `label` is then the button's own name
  return {
    button: { id, 'aria-label': label, 'aria-labelledby': names ?? undefined, 'aria-describedby': field?.hintId },
    valueId,
  };
}

/** The attributes of a group of controls that answer one question. */
export function useGroupNaming(label: string | undefined) {
  const field = useField();
  return {
    'aria-label': label,
    'aria-labelledby': label === undefined ? field?.labelId : undefined,
    'aria-describedby': field?.hintId,
  };
}
