// Product photos for the gallery.

const picture = (shapes: string) =>
  `data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 64 64">${shapes}</svg>`)}`;

export const PHOTOS = {
  coffee: picture(
    '<path d="M46 27h5a7 7 0 0 1 0 15h-6" fill="none" stroke="#d5cdbf" stroke-width="4"/>' +
      '<path d="M12 22h36v16a14 14 0 0 1-14 14h-8a14 14 0 0 1-14-14z" fill="#f3efe8"/>' +
      '<path d="M12 22h7v16c0 8 4 13 9 14h-2a14 14 0 0 1-14-14z" fill="#0001"/>' +
      '<ellipse cx="30" cy="22" rx="18" ry="5" fill="#5a3418"/>' +
      '<rect x="8" y="54" width="44" height="3" rx="1.5" fill="#c9c1b3"/>',
  ),
  chai: picture(
    '<path d="M46 27h5a7 7 0 0 1 0 15h-6" fill="none" stroke="#cfe0dc" stroke-width="4"/>' +
      '<path d="M12 22h36v16a14 14 0 0 1-14 14h-8a14 14 0 0 1-14-14z" fill="#cfe0dc"/>' +
      '<path d="M12 22h7v16c0 8 4 13 9 14h-2a14 14 0 0 1-14-14z" fill="#0001"/>' +
      '<ellipse cx="30" cy="22" rx="18" ry="5" fill="#c08a54"/>' +
      '<rect x="8" y="54" width="44" height="3" rx="1.5" fill="#c9c1b3"/>',
  ),
  bread: picture(
    '<path d="M8 26c0-7 6-11 12-11h24c6 0 12 4 12 11 0 4-2 6-4 7v19a2 2 0 0 1-2 2H14a2 2 0 0 1-2-2V33c-2-1-4-3-4-7z" fill="#b9783c"/>' +
      '<path d="M12 26c0-5 4-7 9-7h22c5 0 9 2 9 7 0 3-2 4-4 5v19H16V31c-2-1-4-2-4-5z" fill="#e6b777"/>',
  ),
  milk: picture(
    '<path d="M18 20l6-10h18l6 10z" fill="#1f6ea8"/>' +
      '<rect x="24" y="6" width="18" height="5" rx="1" fill="#2c86c7"/>' +
      '<rect x="18" y="20" width="30" height="38" rx="1" fill="#fbfbf8"/>' +
      '<rect x="18" y="34" width="30" height="15" rx="0" fill="#2c86c7"/>' +
      '<path d="M18 20h7v38h-6a1 1 0 0 1-1-1z" fill="#0001"/>' +
      '<rect x="28" y="39" width="16" height="2.5" rx="0" fill="#fff"/>' +
      '<rect x="28" y="43" width="10" height="2" rx="0" fill="#fffa"/>',
  ),
  paneer: picture(
    '<path d="M8 28l30-9 18 7-30 10z" fill="#fffdf4"/>' +
      '<path d="M8 28l18 8v17L8 44z" fill="#4c9b5b"/>' +
      '<path d="M26 36l30-10v16L26 53z" fill="#3a8048"/>' +
      '<path d="M32 38.5l18-6v5l-18 6z" fill="#fff"/>',
  ),
  butter: picture(
    '<path d="M8 28l30-9 18 7-30 10z" fill="#fffdf4"/>' +
      '<path d="M8 28l18 8v17L8 44z" fill="#e4b83a"/>' +
      '<path d="M26 36l30-10v16L26 53z" fill="#cf9f22"/>' +
      '<path d="M32 38.5l18-6v5l-18 6z" fill="#fff"/>',
  ),
  bananas: picture(
    '<path d="M13 14c-3 22 10 38 37 37 3 0 4-4 1-5C34 43 22 33 19 14z" fill="#f0c53a"/>' +
      '<path d="M22 12c0 18 12 31 32 32 3 0 3-4 1-5C40 36 30 27 28 12z" fill="#f8d759"/>' +
      '<path d="M12 9h17l-1 5H13z" fill="#7b6325"/>',
  ),
  juice: picture(
    '<path d="M18 20l6-10h18l6 10z" fill="#cf6d10"/>' +
      '<rect x="24" y="6" width="18" height="5" rx="1" fill="#f08a24"/>' +
      '<rect x="18" y="20" width="30" height="38" rx="1" fill="#fbfbf8"/>' +
      '<rect x="18" y="34" width="30" height="15" rx="0" fill="#f08a24"/>' +
      '<path d="M18 20h7v38h-6a1 1 0 0 1-1-1z" fill="#0001"/>' +
      '<rect x="28" y="39" width="16" height="2.5" rx="0" fill="#fff"/>' +
      '<rect x="28" y="43" width="10" height="2" rx="0" fill="#fffa"/>',
  ),
};
