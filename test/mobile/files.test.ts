/*
 * Tests the layer that stands in for Node's file and path functions on the phone, and the queue
 * that carries writes to the real disk. Files live in memory and a hook reports finished changes,
 * which keeps half-written temporary files from the phone. The queue then retries what fails and
 * tells of failure and recovery through callbacks.
 */
import { expect, test, vi } from 'vitest';
import { criarGravacoes } from '../../mobile/src/gravacoes.ts';
import * as path from '../../mobile/src/path-mini.ts';
import { modules } from './phone.ts';

test('only finished writes reach the phone, each as one', async () => {
  const { vfs } = await modules();
  const hook = vi.fn();
  vfs._carregar({ '/data/a.json': '1', '/data/sub/b': '2' });
  vfs._aoGravar(hook);
  vfs.writeFileSync('/data/a.json.tmp', '3');
  expect(hook).not.toHaveBeenCalled();
  // Backslashes and doubled slashes lead to the same file. The rename is what reports the write,
  // once and under the final name.
  vfs.renameSync('\\data\\a.json.tmp', '/data//a.json');
  expect(hook.mock.calls).toEqual([['/data/a.json', '3']]);
  // Folders exist just as parts of file paths: /data can be listed, yet existsSync denies it.
  expect([vfs.readFileSync('/data/a.json'), vfs.readdirSync('/data'), vfs.existsSync('/data')]).toEqual(['3', ['a.json', 'sub'], false]);

  // An unreadable file is there but its content is unknown: copying gives EIO, not ENOENT, so it
  // is not taken for a missing file.
  vfs._ilegivel('/data/c.json');
  const code = (f: () => unknown) => {
    try {
      f();
    } catch (error) {
      return (error as any).code;
    }
  };
  expect([
    code(() => vfs.readFileSync('/data/none')),
    code(() => vfs.unlinkSync('/data/none')),
    code(() => vfs.copyFileSync('/data/c.json', '/data/d')),
    code(() => vfs.copyFileSync('/data/a.json', '/data/sub/b', vfs.constants.COPYFILE_EXCL)),
    vfs.statSync('/data/c.json').size,
  ]).toEqual(['ENOENT', 'ENOENT', 'EIO', 'EEXIST', 0]);
  vfs.unlinkSync('/data/a.json');
  // A null text tells the hook that the file was removed.
  expect(hook).toHaveBeenLastCalledWith('/data/a.json', null);
});

test('paths', () => {
  // Unlike in Node, a later absolute part does not start over: resolve('data', '/x') gives
  // /data/x, where Node gives /x.
  expect([
    path.join('/data', '', 'brivane.json'),
    path.normalize('/data/./x/../brivane.json'),
    path.resolve('data', '/x'),
    path.dirname('/data/brivane.json'),
    path.dirname('/data'),
    path.dirname('data'),
    path.basename('/data/brivane.json/', '.json'),
    path.extname('a.b.bak'),
    path.extname('.bak'),
  ]).toEqual(['/data/brivane.json', '/data/brivane.json', '/data/x', '/data', '/', '.', 'brivane', '.bak', '']);
});

test('a failed write is tried again with the newest content, and told of once', async () => {
  const disk = new Map<string, string>();
  let failures = 1;
  const [aoFalhar, aoVoltar] = [vi.fn(), vi.fn()];
  const writes = criarGravacoes({
    async gravar(file, text) {
      // Lets the first `failures` writes fail: with 1 the first throws and leaves 0, and the next
      // one passes.
      if (failures-- > 0) throw new Error('full');
      disk.set(file, text);
    },
    apagar: async (file) => disk.delete(file),
    aoFalhar,
    aoVoltar,
    calado: (file) => file === 'log',
    esperaMs: 1,
  });
  void writes.gravarArquivo('a', 'old');
  void writes.gravarArquivo('a', 'new');
  await writes.terminadas();
  // One failure made good by the retry is not told, and "new" has replaced "old".
  expect([disk.get('a'), aoFalhar.mock.calls]).toEqual(['new', []]);

  failures = 9;
  await Promise.all([writes.gravarArquivo('a', 'newer'), writes.gravarArquivo('log', 'x'), writes.gravarArquivo('b')]);
  // Writes end even when they fail, so the promises resolve and the state has to be asked for. The
  // one file told of is "a"; "log" is kept quiet by calado.
  expect([writes.naoSalvo('a'), writes.quantosNaoSalvos(), aoFalhar.mock.calls]).toEqual([true, 1, [['a']]]);
  failures = 0;
  writes.tentarNaoSalvos();
  await writes.terminadas();
  expect([disk.get('a'), writes.quantosNaoSalvos(), aoVoltar.mock.calls.length]).toEqual(['newer', 0, 1]);
});
