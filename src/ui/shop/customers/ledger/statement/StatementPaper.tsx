import type { StatementBalance, StatementTexts } from './statementTexts.ts';

/** Rendered into a window of its own, where no React context is available. */
export function StatementPaper({ texts }: { readonly texts: StatementTexts }) {
  const { shop, shopLines, customer, mobile, period, opening, closing, lines, labels } = texts;
  return (
    <article className="statement">
      <header>
        <div>
          <h1>
            <bdi>{shop}</bdi>
          </h1>
          {shopLines.map((line, at) => (
            <span key={line}>
              {at > 0 && ' · '}
              <bdi>{line}</bdi>
            </span>
          ))}
        </div>
        <div>
          <b>
            <bdi>{customer}</bdi>
          </b>
          {[mobile, period].map(
            (line) =>
              line !== '' && (
                <p key={line}>
                  <bdi dir="ltr">{line}</bdi>
                </p>
              ),
          )}
        </div>
      </header>
      <div className="tiles">
        <Tile label={labels.opening} balance={opening} />
        <Tile label={labels.closing} balance={closing} />
      </div>
      <table>
        <thead>
          <tr>
            {labels.columns.map((label) => (
              <th key={label}>{label}</th>
            ))}
          </tr>
        </thead>
        <tbody>
          {lines.map(({ key, day, details, given, taken, balance }) => (
            <tr key={key}>
              <td>
                <bdi dir="ltr">{day}</bdi>
              </td>
              <td>
                <bdi>{details}</bdi>
              </td>
              <td>
                <bdi dir="ltr">{given}</bdi>
              </td>
              <td>
                <bdi dir="ltr">{taken}</bdi>
              </td>
              <td>
                <Balance balance={balance} />
              </td>
            </tr>
          ))}
          {lines.length === 0 && (
            <tr>
              <td colSpan={labels.columns.length}>{labels.noEntries}</td>
            </tr>
          )}
        </tbody>
      </table>
    </article>
  );
}

const Tile = ({ label, balance }: { readonly label: string; readonly balance: StatementBalance }) => (
  <div>
    <span>{label}</span>
    <b>
      <Balance balance={balance} />
    </b>
  </div>
);

const Balance = ({ balance: { amount, side } }: { readonly balance: StatementBalance }) => (
  <>
    <bdi dir="ltr">{amount}</bdi>
    {side !== '' && <small> {side}</small>}
  </>
);
