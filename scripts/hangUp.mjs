// Loaded into every program that a start or a test runs. When the process that started the program disconnects, on purpose or
// because it was killed, the program ends as if the system had asked it to. So nothing is left running, on any system.

if (process.channel) {
  process.once('disconnect', () => {
    if (!process.emit('SIGTERM', 'SIGTERM')) process.exit(143); // without a listener, it does what the signal itself would do
  });
  process.channel.unref();
  if (process.platform === 'win32') hearNoCtrlC();
}

/** Windows sends Ctrl+C to every program of a terminal, so it is ignored here; elsewhere, only the starting process gets it. */
function hearNoCtrlC() {
  const { emit } = process;
  /** @type {(event: string, ...data: unknown[]) => boolean} */
  const others = (event, ...data) => event === 'SIGINT' || Reflect.apply(emit, process, [event, ...data]);
  Object.assign(process, { emit: others });
  process.on('SIGINT', () => {}); // without a listener, the system would end the program
}
