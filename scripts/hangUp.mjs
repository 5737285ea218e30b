// Loaded into every program that a start or a test runs: when the one who started it hangs up, on purpose or because it was
// killed, the program ends as if the system had asked it to. So nothing is left running, on any system.

if (process.channel) {
  process.once('disconnect', () => {
    if (!process.emit('SIGTERM', 'SIGTERM')) process.exit(143); // nobody listens: what the signal itself would do
  });
  process.channel.unref();
}
