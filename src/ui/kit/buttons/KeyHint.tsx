/** The key that presses a button: "F7". The text keeps the brackets of "[F7]"; the page draws a cap instead. */
export function KeyHint({ keys }: { readonly keys: string }) {
  return (
    <kbd className="cap">
      <i>[</i>
      {keys}
      <i>]</i>
    </kbd>
  );
}
