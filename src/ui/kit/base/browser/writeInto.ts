export type TypedField = HTMLInputElement | HTMLTextAreaElement;

/**
 * Replaces the field's text as if it had been typed. Setting `field.value` directly would not do: React would think that it had set the
 * value itself and would report no change.
 */
export function writeInto(field: TypedField, text: string): void {
  Object.getOwnPropertyDescriptor(Object.getPrototypeOf(field), 'value')?.set?.call(field, text);
  field.dispatchEvent(new InputEvent('input', { bubbles: true }));
}
