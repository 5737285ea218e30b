export type TypedField = HTMLInputElement | HTMLTextAreaElement;

/**
 * As if it had been typed there, in the place of all that the field had. Its own `value` won't do: who draws the field would take it for his own
 * doing, and not hear of it.
 */
export function writeInto(field: TypedField, text: string): void {
  Object.getOwnPropertyDescriptor(Object.getPrototypeOf(field), 'value')?.set?.call(field, text);
  field.dispatchEvent(new InputEvent('input', { bubbles: true }));
}
