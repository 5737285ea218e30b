/** The shortcut of a button: "F7". The text keeps the brackets of "[F7]", but a key cap is drawn instead of them. */
export function KeyHint({ keys }: { readonly keys: string }) {
  return (
    <kbd className="cap">
      <i>[</i>
      {keys}
      <i>]</i>
    </kbd>
  );
}
