// Measures faults that a customer would notice on a paper: text beyond the edge, overlapping letters, amounts that are not
// aligned, and parts that read backwards in Arabic text. Runs in the page that prints the papers.

const BACKWARDS = `(paper) => {
  const LEFT_TO_RIGHT = [
    /[-+−]?(?:₹|AED) ?\\d[\\d,.]*/g, // an amount
    /\\d[\\d.]* (?:kg|PCS|x)\\b/g,
    /\\d\\d[- ][A-Z][a-z][a-z][- ]\\d{4}/g, // a day
    /\\+\\d[\\d ]+\\d/g, // a phone
    /[A-Z]+-\\d+|\\d+-[A-Z]+/g, // a code
  ];
  const found = [];
  const walk = document.createTreeWalker(paper, NodeFilter.SHOW_TEXT);
  for (let node = walk.nextNode(); node; node = walk.nextNode()) {
    if (node.parentElement.localName === 'style') continue;
    const placeOf = (at) => {
      const letter = document.createRange();
      letter.setStart(node, at);
      letter.setEnd(node, at + 1);
      return letter.getBoundingClientRect();
    };
    for (const { index, 0: text } of LEFT_TO_RIGHT.flatMap((kind) => [...node.data.matchAll(kind)])) {
      const [first, last] = [placeOf(index), placeOf(index + text.length - 1)];
      if (first.top < last.bottom && last.top < first.bottom && last.left < first.left) found.push('backwards: ' + text);
    }
  }
  return found;
}`;

/** The same for a whole page, where a line may also start at the wrong side. */
export const TURNED_ROUND = `(() => {
  const { direction } = getComputedStyle(document.documentElement);
  const askew = [...document.body.querySelectorAll('*')].filter((box) => {
    const style = getComputedStyle(box);
    return style.display !== 'inline' && style.textAlign === 'start' && style.direction !== direction && box.textContent !== '';
  });
  return [...(${BACKWARDS})(document.body), ...askew.map((box) => 'askew: ' + box.textContent)];
})()`;

export const FAULTS = `(async () => {
  await document.fonts.ready;
  const pen = document.createElement('canvas').getContext('2d');
  const EDGE = 0.6, TOUCH = 0.4; // px: half a dot is nothing that one sees
  const FINER = 50; // heights come in whole pixels

  const room = document.querySelector('.receipt').getBoundingClientRect().top; // above the first receipt, and below the last

  /** Each word where its ink is: as high as its own letters, whatever the line allows. */
  function wordsIn(receipt) {
    const words = [];
    const walk = document.createTreeWalker(receipt, NodeFilter.SHOW_TEXT);
    for (let node = walk.nextNode(); node; node = walk.nextNode()) {
      const { fontStyle, fontWeight, fontSize, fontFamily } = getComputedStyle(node.parentElement);
      const size = parseFloat(fontSize) * node.parentElement.currentCSSZoom;
      pen.font = [fontStyle, fontWeight, size * FINER + 'px', fontFamily].join(' ');
      for (const { index, 0: text } of node.data.matchAll(/\\S+/g)) {
        const range = document.createRange();
        range.setStart(node, index);
        range.setEnd(node, index + text.length);
        const { fontBoundingBoxAscent, actualBoundingBoxAscent, actualBoundingBoxDescent } = pen.measureText(text);
        for (const { left, right, top } of range.getClientRects()) {
          const base = top + fontBoundingBoxAscent / FINER;
          const ink = { top: base - actualBoundingBoxAscent / FINER, bottom: base + actualBoundingBoxDescent / FINER };
          words.push({ node, text, left, right, ...ink });
        }
      }
    }
    return words;
  }

  function faultsOf(receipt) {
    const sheet = receipt.getBoundingClientRect();
    const words = wordsIn(receipt);
    const cut = words.filter(
      ({ left, right, top, bottom }) =>
        left < sheet.left - EDGE || right > sheet.right + EDGE || top < sheet.top - room || bottom > sheet.bottom + room,
    );
    const touching = words.flatMap((one, at) =>
      words.slice(at + 1).filter((other) =>
        Math.min(one.right, other.right) - Math.max(one.left, other.left) > TOUCH &&
        Math.min(one.bottom, other.bottom) - Math.max(one.top, other.top) > TOUCH,
      ).map((other) => one.text + ' / ' + other.text),
    );
    const columns = [...receipt.querySelectorAll('.receipt-items, .receipt-totals, .receipt-tax, .figures, tbody')].flatMap((list) => {
      const edges = [...list.children]
        .map((row) => row.querySelector(':scope > .money:last-child, :scope > td:last-child > .money'))
        .filter((amount) => amount)
        .map((amount) => {
          const text = document.createRange();
          text.selectNodeContents(amount);
          return Math.round(text.getBoundingClientRect().right);
        });
      return new Set(edges).size > 1 ? [list.className + ' ends at ' + edges] : [];
    });
    const close = [...receipt.querySelectorAll('td:nth-child(n + 4)')].flatMap((cell) => {
      const { borderLeftWidth, borderRightWidth, fontSize } = getComputedStyle(cell);
      if (parseFloat(borderLeftWidth) + parseFloat(borderRightWidth) > 0) return []; // a line keeps them apart
      const [one, other] = [cell.previousElementSibling, cell].map((each) => {
        const own = words.filter(({ node }) => each.contains(node));
        const [left, top] = ['left', 'top'].map((side) => Math.min(...own.map((word) => word[side])));
        const [right, bottom] = ['right', 'bottom'].map((side) => Math.max(...own.map((word) => word[side])));
        return { left, top, right, bottom };
      });
      const [first, last] = one.left < other.left ? [one, other] : [other, one];
      const isOneLine = one.top < other.bottom && other.top < one.bottom;
      return isOneLine && last.left - first.right < parseFloat(fontSize) / 2 ? [cell.previousElementSibling.textContent + ' / ' + cell.textContent] : [];
    });
    return [
      ...(${BACKWARDS})(receipt),
      ...close.map((pair) => 'run together: ' + pair),
      ...cut.map(({ text }) => 'cut: ' + text),
      ...touching.map((pair) => 'touching: ' + pair),
      ...columns.map((column) => 'crooked: ' + column),
    ];
  }

  return [...document.querySelectorAll('.receipt')].map(faultsOf);
})()`;
