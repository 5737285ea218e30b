// The sections of the gallery, in their order. The keys are the names used in the address.

import type { ComponentType } from 'react';
import { ButtonsSection } from './ButtonsSection.tsx';
import { ChartsSection } from './ChartsSection.tsx';
import { ChoicesSection } from './ChoicesSection.tsx';
import { DataSection } from './DataSection.tsx';
import { FieldsSection } from './FieldsSection.tsx';
import { FramesSection } from './FramesSection.tsx';
import { LanguagesSection } from './LanguagesSection.tsx';
import { OverSection } from './OverSection.tsx';
import { PaperSection } from './PaperSection.tsx';
import { SaysSection } from './SaysSection.tsx';
import { SellSection } from './SellSection.tsx';
import type { SectionProps } from './samples.ts';

export interface Section {
  readonly title: string;
  readonly rule: string;
  readonly Content: ComponentType<SectionProps>;
}

export const SECTIONS: Readonly<Record<string, Section>> = {
  buttons: {
    title: 'Buttons',
    rule: 'A button stands out by 3 px and gives way when pressed. One green one on a screen: the next step. Switched on is ink.',
    Content: ButtonsSection,
  },
  fields: {
    title: 'Fields',
    rule: 'The label stands above, never inside. The line under a field belongs to its help; an error takes its place, so nothing moves. 48 px at the till, 40 in forms, 32 in tool bars.',
    Content: FieldsSection,
  },
  choices: {
    title: 'Choices',
    rule: 'What is chosen is ink; in a list it has a tint and an ink bar at its start. Nothing is told by colour alone: there is always a tick, a dot or a bar.',
    Content: ChoicesSection,
  },
  over: {
    title: 'Over the page',
    rule: 'A dialog asks, a drawer holds a form, a popover chooses. The page behind is dimmed and dead, so its green button does not count. Escape goes one step back; the focus returns to where it was.',
    Content: OverSection,
  },
  says: {
    title: 'What the program says',
    rule: 'Green is money in or done, amber waits, red is owed or refused. Each has a sign and a word. A message says what is safe and what to press next.',
    Content: SaysSection,
  },
  data: {
    title: 'Facts',
    rule: 'Numbers stand at the end of their column in figures of equal width. The head stays in place; the sorted column has an ink line. 32 px controls, 40 px rows.',
    Content: DataSection,
  },
  charts: {
    title: 'Charts',
    rule: 'Beside its colour each series has a mark, a line style and a texture, so a chart can be read without red and green and on a grey printout.',
    Content: ChartsSection,
  },
  sell: {
    title: 'Selling',
    rule: 'A product is a button: it is pressed a thousand times a day. Its lip carries the colour of the category.',
    Content: SellSection,
  },
  languages: {
    title: 'Languages',
    rule: 'One font stack; a face loads only when its letters occur. Figures stay the same everywhere. Labels may be 40 % longer than in English: buttons wrap to two lines, they never shrink.',
    Content: LanguagesSection,
  },
  paper: {
    title: 'Paper',
    rule: 'What the customer takes home. A thermal head knows black and white only; one thing is large, the total. The sheet takes no style of the page.',
    Content: PaperSection,
  },
  frames: {
    title: 'Frames',
    rule: 'A page of the back office hands over its heading and its actions in their order and places nothing. Save never scrolls away.',
    Content: FramesSection,
  },
};
