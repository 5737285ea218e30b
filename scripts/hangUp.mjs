// Loaded into every program that a start or a test runs: when the one who started it hangs up, on purpose or because it was
// killed, the program ends as if the system had asked it to. So nothing is left running, on any system.

if (process.channel) {
  process.once('disconnect', () => {
    if (!process.emit('SIGTERM', 'SIGTERM')) process.exit(143); // nobody listens: what the signal itself would do
  });
  process.channel.unref();
  if (process.platform === 'win32') hearNoCtrlC();
}

/** Elsewhere only the one who started it hears Ctrl+C; Windows tells every program of a terminal, whoever listens in it. */
function hearNoCtrlC() {
  const { emit } = process;
  /** @type {(event: string, ...data: unknown[]) => boolean} */
  const others = (event, ...data) => event === 'SIGINT' || Reflect.apply(emit, process, [event, ...data]);
  Object.assign(process, { emit: others });
  process.on('SIGINT', () => {}); // without a listener the system ends the program
}
