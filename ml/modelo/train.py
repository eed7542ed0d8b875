"""Trains the reading model of one language and writes its folder:   python3 train.py pt ../../vendor/osterlo"""
import os
# For the processes that learn: torch brings its own threads, and memory that is kept needn't be asked for again.
os.environ.update(OPENBLAS_NUM_THREADS='1', MALLOC_TOP_PAD_='268435456', MALLOC_MMAP_THRESHOLD_='1073741824', MALLOC_TRIM_THRESHOLD_='4294967296')
import argparse
import json
import random
import re
import time
from multiprocessing import get_context
from pathlib import Path

import numpy as np
import torch
import torch.nn.functional as F

import meaning
from net import Both, MessageReader, Reader
from shrink import how_many, keep_readers, learned_by, shrink, tables
from wordpiece import CLS, SEP, WordPiece, build, words

LIMIT = 192                                                # word pieces the program gives at most
READERS = 2                                                # of each kind; their votes are averaged: twins err in different places


def language(code, seed):
    if code == 'pt':
        from portuguese import Portuguese
        return Portuguese(seed)
    from english import English
    return English(seed)


# ---- texts → numbers
def encode(segments, wp, rng, pieces=0):
    """(text, number of the B tag, begins a span) … → piece ids, their tags, and where they begin."""
    text = ''.join(s[0] for s in segments)
    tag, first, pos = [], set(), 0
    for t, g, begins in segments:
        if g and begins:
            first.add(pos + len(t) - len(t.lstrip()))
        tag += [g] * len(t)
        pos += len(t)
    ids, tags, starts = [], [], []
    for w, start, _ in words(text):
        short = rng.choice((2, 3, 4)) if rng.random() < pieces else 0      # now and then a known word comes in pieces, as new words do
        for k, (i, _, _) in enumerate(wp.split(w, short)):
            ids.append(rng.randrange(len(wp.vocab)) if rng.random() < pieces / 2 else i)      # no single word decides
            tags.append(tag[start] if tag[start] < 1 else tag[start] + (0 if start in first and k == 0 else 1))
            starts.append(start)
    return ids, tags, starts


def pair(a, b):
    while len(a[0]) + len(b[0]) > LIMIT - 3:
        longer = a if len(a[0]) > len(b[0]) else b
        for each in longer:
            each.pop()
    return [CLS] + a[0] + [SEP] + b[0] + [SEP], [0] * (len(a[0]) + 2) + [1] * (len(b[0]) + 1), [-100] + a[1] + [-100] + b[1] + [-100]


def meant(talk, message):
    """The conversation and the message without their signs, and how each letter of the conversation counts: 2 in the sentence that
    the message answers, 1 in others that a note of it needs. Where nobody set a sign, the marks tell."""
    signs, pos, bare = {}, 0, []
    for text, role in talk:
        for part in re.split(f'({SIGN}+)', text):
            if part[:1] == SIGN:
                signs[pos] = len(part)
            else:
                pos += len(part)
        bare.append((text.replace(SIGN, ''), role))
    if not signs and not any(SIGN in t for t, _ in message):
        starts = [sum(len(t) for t, _ in bare[:i]) for i in range(len(bare))]
        said = [(at, role) for i, (at, (_, role)) in enumerate(zip(starts, bare)) if bare[i + 1:i + 2] != [(': ', '')]]
        marks = [at for at, role in said if role in ('A', 'J', 'P')]
        again = [at for at, role in said if role == '?'] if 'P' in (role for _, role in bare) else []      # small talk beside a whole promise is all "?"
        signs = dict.fromkeys(marks or again, 2)
    count = [0] * pos
    for m in re.finditer(SENTENCE, ''.join(t for t, _ in bare)):
        count[m.start():m.end()] = [max((n for at, n in signs.items() if m.start() <= at < m.end()), default=0)] * len(m[0])
    return bare, [(t.replace(SIGN, ''), role) for t, role in message], count


SIGN = '›'
SENTENCE = r'(?:[^.!?|]|[.!?](?=\S))+[.!?]*'


def write_texts(job):
    """One share of the training texts: (ids, side, tags, promise, weight of the tags, how each piece counts: see `meant`)."""
    code, kind, seed, count, vocab, (chats, pieces, *_) = job
    lang, rng, wp, out = language(code, seed), random.Random(seed), WordPiece(vocab), []
    lang.chats = chats
    for _ in range(count):
        if kind == 'dumps':
            marked = [(t.replace('\n', '|'), lang.dump_tags.get(g, 0), b) for t, g, b in lang.dump()]     # as the program shows it a line's end
            out.append((*pair(([], []), encode(marked, wp, rng, pieces)), 0, 1, []))
        else:
            ctx, msg, promise, weight = lang.message()
            ctx, msg, counts = meant(ctx, msg)
            side = [encode([(t, lang.radar_tags.get(g, 0), True) for t, g in s], wp, rng, pieces) for s in (ctx, msg)]
            out.append((*pair(*side), promise, weight, [2 * (2 not in counts)] + [counts[p] for p in side[0][2]] if promise and ctx else []))
    return out


def sample_texts(job):
    code, seed, count = job
    lang, out = language(code, seed), []
    for _ in range(count):
        ctx, msg, _ = meant(*lang.message()[:2])
        out += [''.join(t for t, _ in ctx), ''.join(t for t, _ in msg), ''.join(s[0] for s in lang.dump())]
    return out


def batches(rows, size, rng):
    """For ever: texts of like length together, about `size` word pieces at a time."""
    while True:
        rows = rng.sample(rows, len(rows))
        for i in range(0, len(rows), 4000):
            chunk, cut = sorted(rows[i:i + 4000], key=lambda r: len(r[0])), [[]]
            for r in chunk:
                if cut[-1] and len(r[0]) * (len(cut[-1]) + 1) > size:
                    cut.append([])
                cut[-1].append(r)
            rng.shuffle(cut)
            yield from cut


def tensors(rows):
    n, width = len(rows), max(len(r[0]) for r in rows)
    ids, mask, side, tags = (np.full((n, width), v, dtype=np.int64) for v in (0, 0, 0, -100))
    for i, r in enumerate(rows):
        k = len(r[0])
        ids[i, :k], mask[i, :k], side[i, :k], tags[i, :k] = r[0], 1, r[1], r[2]
    return [torch.from_numpy(x) for x in (ids, mask, side, tags)]


# ---- learning
def vocabulary(code):
    """The pieces that the texts are full of, then all words whose meaning is known; and how many the first are."""
    lang = language(code, 0)
    with get_context('spawn').Pool(4) as pool:
        texts = sum(pool.map(sample_texts, [(code, i, 4000) for i in range(12)], chunksize=1), [])
    vocab = build(texts, lang.vocab_size, lang.whole_words, lang.never_whole)
    learned = len(vocab)
    for w in meaning.load(code):
        if w not in lang.never_whole:
            vocab.setdefault(w, len(vocab))
    return vocab, learned


def reader(kind, code, vocab, learned):
    known = meaning.load(code)
    table, nothing = np.zeros((len(vocab), len(next(iter(known.values())))), np.float32), 0
    for w, i in vocab.items():
        table[i] = known.get(w, nothing)
    table, lang = torch.from_numpy(table), language(code, 0)
    return MessageReader(table, learned, len(lang.radar_names)) if kind == 'messages' else Reader(table, learned, len(lang.dump_names))


def stages(kind, o):
    """(share of whole chats, of words that come in pieces, steps, fastest step): messages are read in chats, so chats come last."""
    first, last = (.45, .05, o.steps, 3e-3), (.8, .02, o.steps // 2, 1e-3)
    return [last] if o.further else [first, last] if kind == 'messages' else [first]


def learn(job):
    code, kind, seed, vocab, learned, o = job
    torch.set_num_threads(2)
    torch.manual_seed(seed)
    net, known = reader(kind, code, vocab, learned), {}
    if o.further:
        known = learned_by(o.folder / 'osterlo.onnx', kind, seed - 1)
        net.load_state_dict({**net.state_dict(), **{k: torch.from_numpy(v.copy()) for k, v in known.items()}})
    for n, stage in enumerate(stages(kind, o)):
        count = (o.messages if kind == 'messages' else o.dumps) // (32 << n)
        with get_context('spawn').Pool(4) as pool:
            shares = [(code, kind, seed * 1000 + n * 100 + i, count, vocab, stage) for i in range(32)]
            rows = sum(pool.map(write_texts, shares, chunksize=1), [])
        practise(net, rows, stage, f'{kind} {seed}', random.Random(seed))
    # half way between old and new: who only follows the new texts forgets some of the old
    return {k: (v.numpy() + known[k]) / 2 if k in known else v.numpy() for k, v in net.state_dict().items()}


def practise(net, rows, stage, name, rng):
    *_, steps, top = stage
    start, talks = time.time(), isinstance(net, MessageReader)
    print(f'{name}: {len(rows)} texts, {sum(p.numel() for p in net.parameters())} weights', flush=True)
    opt = torch.optim.AdamW(net.parameters(), top, weight_decay=.02)
    plan = torch.optim.lr_scheduler.OneCycleLR(opt, top, total_steps=steps, pct_start=.1)
    supply, shown = batches(rows, 1800, rng), np.zeros(4)
    for step in range(1, steps + 1):
        some = next(supply)
        ids, mask, side, tags = tensors(some)
        with torch.autocast('cpu', dtype=torch.bfloat16):
            promise, found, asked, needed = net(ids, mask, side) if talks else (None, net(ids, mask, side), None, None)
        found = found.float()
        loss = F.cross_entropy(found.transpose(1, 2), tags, ignore_index=-100, reduction='none', label_smoothing=.03)
        weight = (tags != -100).float() * torch.tensor([r[4] for r in some], dtype=torch.float).unsqueeze(1)
        loss = (loss * weight).sum() / weight.sum()
        shown[1] += loss.item()
        if talks:
            y = torch.tensor([r[3] for r in some], dtype=torch.float) * .98 + .01
            yes = -(torch.log_softmax(promise.float(), -1) * torch.stack([1 - y, y], -1)).sum(-1).mean()
            ours = torch.tensor([(r[5] + [0] * ids.size(1))[:ids.size(1)] for r in some], dtype=torch.float)
            chats = ours.sum(1) > 0
            which = -torch.log((torch.softmax(asked.float(), -1) * (ours > 1)).sum(1)[chats] + 1e-6).sum() / len(some)
            theirs = mask * (1 - side) * chats.unsqueeze(1)
            theirs[:, 0] = 0
            quoted = F.binary_cross_entropy_with_logits(needed.float(), (ours > 0).float(), reduction='none') * theirs
            quoted = (quoted.sum(1) / theirs.sum(1).clamp(min=1)).sum() / len(some)
            shown += yes.item(), 0, which.item(), quoted.item()
            loss = loss + yes + which + 2 * quoted
        opt.zero_grad(set_to_none=True)
        loss.backward()
        torch.nn.utils.clip_grad_norm_(net.parameters(), 1.)
        opt.step()
        plan.step()
        if step % 500 == 0:
            print(f'{name}: {time.time() - start:.0f} s, step {step}, promise {shown[0] / 500:.3f}, tags {shown[1] / 500:.3f}, asked {shown[2] / 500:.3f}, needed {shown[3] / 500:.3f}', flush=True)
            shown[:] = 0


def settle(net, lang, wp):
    """Sets the confidence on the messages held back: a scale and a shift, so that 0.8 is right four times in five."""
    rng, margins, truth = random.Random(0), [], []
    for line in lang.lines('prova.txt'):
        ctx, _, msg = line[2:].rpartition(' => ')
        sides = [encode([(t, 0, False)], wp, rng) if t else ([], []) for t in (ctx, msg)]
        with torch.no_grad():
            no, yes = net(*tensors([pair(*sides)])[:3])[0][0]
        margins.append((yes - no).item())
        truth.append(line[0] == '+')
    z, y = torch.tensor(margins), torch.tensor(truth, dtype=torch.float)
    scale, shift = torch.ones(1, requires_grad=True), torch.zeros(1, requires_grad=True)
    opt = torch.optim.LBFGS([scale, shift], max_iter=200)

    def cost():
        opt.zero_grad()
        loss = F.binary_cross_entropy_with_logits(scale * z + shift, y, reduction='sum') + 4 * (scale - 1) ** 2 + shift ** 2
        loss.sum().backward()
        return loss.sum()

    opt.step(cost)
    with torch.no_grad():
        for m in net.messages:
            m.promise[-1].weight *= scale
            m.promise[-1].bias *= scale
            m.promise[-1].bias[1] += shift[0]
        sure = scale * z + shift > 0
    print(f'held back: {int((sure & (y > 0)).sum())} of {int(y.sum())} promises seen, {int((sure & (y < 1)).sum())} false alarms in {int((1 - y).sum())}; '
          f'confidence x {scale.item():.2f} + {shift.item():.2f}', flush=True)


# ---- the model folder
def keen(net):
    """What is missed costs more than a word too many: "nothing here" must be surer, in dumps most of all."""
    with torch.no_grad():
        for readers, nothing in ((net.messages, 1.4), (net.dumps, 2.85)):
            for r in readers:
                r.lean[0] = -nothing


def draw(net, file):
    net.eval()
    x, names = torch.ones(1, 7, dtype=torch.long), ['input_ids', 'attention_mask', 'token_type_ids']
    torch.onnx.export(net, (x, x, x), str(file), input_names=names, output_names=['promessa', 'tags', 'pedido', 'citado', 'despejo'],
                      dynamic_axes={k: {1: 'n'} for k in names + ['tags', 'pedido', 'citado', 'despejo']}, opset_version=13)


def export(net, file):
    draw(net, file)
    shrink(file)


def save_kind(kind, code, vocab, learned, parts, folder):
    """New readers of one kind in a folder whose others stay as they are."""
    file, other = folder / 'osterlo.onnx', 'dumps' if kind == 'messages' else 'messages'
    net = together(code, vocab, learned, **{kind: parts, other: [None] * how_many(file, other)})
    for p in getattr(net, other).parameters():
        torch.nn.init.normal_(p)                           # equal weights would be written once
    if kind == 'messages':
        settle(net, language(code, 0), WordPiece(vocab))
    keen(net)
    new = file.with_suffix('.new')
    export(net, new)
    keep_readers(new, file, other)
    new.replace(file)


def together(code, vocab, learned, messages, dumps):
    """Readers with what each has learned; None for one that hasn't."""
    net = Both(*([reader(kind, code, vocab, learned) for _ in parts] for kind, parts in (('messages', messages), ('dumps', dumps))))
    for one, weights in zip([*net.messages, *net.dumps], [*messages, *dumps]):
        if weights:
            one.load_state_dict({k: torch.from_numpy(v) for k, v in weights.items()})
    return net.eval()


def save(code, vocab, learned, parts, folder):
    folder.mkdir(parents=True, exist_ok=True)
    lang, net = language(code, 0), together(code, vocab, learned, **parts)
    settle(net, lang, WordPiece(vocab))
    keen(net)
    export(net, folder / 'osterlo.onnx')
    known = dict(vocab)
    for w in lang.dictionary():                            # past the table's end: no text gives them, but the typing fixes know them
        known.setdefault(w, len(known))
    files = {'tokenizer.json': {'model': {'type': 'WordPiece', 'unk_token': '[UNK]', 'continuing_subword_prefix': '##', 'max_input_chars_per_word': 100,
                                          'vocab': known}, 'normalizer': {'type': 'BertNormalizer', 'lowercase': True}},
             'cabeca.json': lang.head(), 'verbos.json': lang.verbs()}
    for name, value in files.items():
        (folder / name).write_text(json.dumps(value, ensure_ascii=False, separators=(',', ':')) + '\n', 'utf8')


def learn_all(kinds, vocab, learned, o):
    from concurrent.futures import ProcessPoolExecutor     # its workers may have workers of their own
    jobs = [(o.language, kind, seed, vocab, learned, o) for kind in kinds for seed in range(1, READERS + 1)]
    with ProcessPoolExecutor(4, get_context('spawn')) as pool:
        weights = list(pool.map(learn, jobs))
    return {kind: [w for job, w in zip(jobs, weights) if job[1] == kind] for kind in kinds}


def main():
    a = argparse.ArgumentParser(description=__doc__)
    a.add_argument('language', choices=['pt', 'en'])
    a.add_argument('folder', type=Path)
    a.add_argument('--steps', type=int, default=9000)
    a.add_argument('--messages', type=int, default=480000)
    a.add_argument('--dumps', type=int, default=260000)
    a.add_argument('--only', choices=['messages', 'dumps'], help="train the readers of one kind anew, keep the folder's others")
    a.add_argument('--further', action='store_true', help='with --only: they go on from what they know, with the new texts')
    o = a.parse_args()
    if o.further and not o.only:
        a.error('--further needs --only: all readers anew get other words to know')
    if o.only:
        words = json.loads((o.folder / 'tokenizer.json').read_text('utf8'))['model']['vocab']
        known, learned = tables(o.folder / 'osterlo.onnx')
        vocab = {w: i for w, i in words.items() if i < known}
        save_kind(o.only, o.language, vocab, learned, learn_all([o.only], vocab, learned, o)[o.only], o.folder)
    else:
        vocab, learned = vocabulary(o.language)
        save(o.language, vocab, learned, learn_all(['messages', 'dumps'], vocab, learned, o), o.folder)


if __name__ == '__main__':
    main()
