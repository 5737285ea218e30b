import { Button } from '../kit/buttons/Button.tsx';
import { Field } from '../kit/fields/Field.tsx';
import { TextInput } from '../kit/fields/TextInput.tsx';
import { Example } from './Example.tsx';
import { LETTERS } from './texts/letters.ts';

export function LanguagesSection() {
  return Object.entries(LETTERS).map(([code, { mobile, charges, payment }]) => (
    <Example key={code} name={code} width={238}>
      <div className="letters" lang={code} dir={code === 'ar' ? 'rtl' : 'ltr'}>
        <Field label={mobile}>
          <TextInput type="tel" size="form" value="98450 11276" onChange={() => {}} />
        </Field>
        <Button>{charges}</Button>
        <Button kind="next">
          <span className="grow">{payment}</span>
          <span className="money">₹598.00</span>
        </Button>
      </div>
    </Example>
  ));
}
