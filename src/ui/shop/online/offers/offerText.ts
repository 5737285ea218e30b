// Fills in the placeholders of an offer, so that an empty value leaves no gap in the text.

export interface OfferValues {
  readonly name: string;
  readonly shop: string;
  /** The last day of the offer in its language. In Russian this ends in a full stop. */
  readonly dateText: string;
  readonly link: string;
  readonly addLink: boolean;
}

export function fillOfferText(text: string, { name, shop, dateText, link, addLink }: OfferValues): string {
  const shownLink = addLink ? link : '';
  const values: Readonly<Record<string, string>> = {
    name: name.trim(),
    shop: shop.trim(),
    date: dateText.trim(),
    link: shownLink,
  };
  const filled = text.replace(/\{(name|shop|date|link)\}(\.?)/g, (_, placeholder: string, stop: string) => {
    const value = values[placeholder] ?? '';
    return value.endsWith('.') ? value : value + stop;
  });
  const whole = shownLink === '' || text.includes('{link}') ? filled : `${filled.trimEnd()}\n${shownLink}`;
  const lines = whole.split('\n').map((line) => {
    const single = line.replace(/[ \t]{2,}/g, ' ');
    return single.replace(/[ \t]+(?=[,.!?])/g, '').trim();
  });
  return lines
    .join('\n')
    .replace(/\n{3,}/g, '\n\n')
    .trim();
}
