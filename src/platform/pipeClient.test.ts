import { PassThrough } from 'node:stream';
import { expect, test } from 'vitest';
import { createPipeClient } from './pipeClient.ts';

function open() {
  const [out, back] = [new PassThrough(), new PassThrough()];
  const faults: unknown[] = [];
  const client = createPipeClient(out, back, (error) => faults.push(error));
  return { client, back, faults };
}
const message = (value: unknown) => Buffer.from(`${JSON.stringify(value)}\0`);

test('messages arrive whole however the pipe cuts them, in the middle of a character too', async () => {
  const { client, back } = open();
  const titles: string[] = [];
  client.on('Target.targetInfoChanged', ({ targetInfo }) => titles.push(targetInfo.title));
  const stream = Buffer.concat(
    ['நன்றி', 'شكرا', '₹'].map((title) => message({ method: 'Target.targetInfoChanged', params: { targetInfo: { title } } })),
  );
  for (let at = 0; at < stream.length; at += 7) back.write(stream.subarray(at, at + 7));
  back.end();
  await client.closed;
  expect(titles).toEqual(['நன்றி', 'شكرا', '₹']);
});

test('when a page closes its open commands fail, and when the pipe ends all others do', async () => {
  const { client, back } = open();
  const ofPage = client.session('one').send('Page.enable');
  const ofOther = client.session('two').send('Page.enable');
  const refused = client.send('Browser.getVersion');
  back.write(message({ id: 3, error: { message: 'No.' } }));
  back.write(message({ method: 'Target.detachedFromTarget', params: { sessionId: 'one' } }));
  await expect(refused).rejects.toThrow('Browser.getVersion: No.');
  await expect(ofPage).rejects.toThrow('the page is gone');
  back.end();
  await expect(ofOther).rejects.toThrow('the browser is gone');
  await expect(client.send('Browser.getVersion')).rejects.toThrow('the browser is gone');
});

test('a listener that fails does not keep an event from the others', async () => {
  const { client, back, faults } = open();
  const heard: string[] = [];
  client.on('Inspector.targetCrashed', () => {
    throw new Error('first');
  });
  client.on('Inspector.targetCrashed', () => heard.push('second'));
  back.end(message({ method: 'Inspector.targetCrashed' }));
  await client.closed;
  expect(heard).toEqual(['second']);
  expect(faults).toHaveLength(1);
});
