"""Trains the reading model of one language, from what its folder's model knows:   python3 train.py pt ../../vendor/osterlo"""
import os
# torch brings its own threads, and memory that is kept needn't be asked for again.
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

from first import first, known_words, portuguese_words
from net import PLACES, Reader
from shrink import learned, shrink
from wordpiece import CLS, SEP, WordPiece, build, words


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
    while len(a[0]) + len(b[0]) > PLACES - 3:
        longer = a if len(a[0]) > len(b[0]) else b
        for each in longer:
            each.pop()
    return [CLS] + a[0] + [SEP] + b[0] + [SEP], [0] * (len(a[0]) + 2) + [1] * (len(b[0]) + 1), [-100] + a[1] + [-100] + b[1] + [-100]


def meant(talk, message):
    """The conversation and the message without their signs, and how each letter of the conversation counts: 2 in the sentence that
    the message answers, 1 in others that a note of it needs, -1 where it may stand or not. Where nobody set a sign, the marks tell."""
    signs, pos, bare = {}, 0, []
    for text, role in talk:
        for part in re.split(f'({SIGN})', text):
            if part in COUNTS:
                signs[pos] = COUNTS[part]
            else:
                pos += len(part)
        bare.append((re.sub(SIGN, '', text), role))
    if not signs and not any(re.search(SIGN, t) for t, _ in message):
        starts = [sum(len(t) for t, _ in bare[:i]) for i in range(len(bare))]
        said = [(at, role) for i, (at, (_, role)) in enumerate(zip(starts, bare)) if bare[i + 1:i + 2] != [(': ', '')]]
        marks = [at for at, role in said if role in ('A', 'J', 'P')]
        again = [at for at, role in said if role == '?'] if 'P' in (role for _, role in bare) else []      # small talk beside a whole promise is all "?"
        signs = dict.fromkeys(marks or again, 2)
    count = [0] * pos
    for m in re.finditer(SENTENCE, ''.join(t for t, _ in bare)):
        found = [n for at, n in signs.items() if m.start() <= at < m.end()]
        count[m.start():m.end()] = [max(found, default=0)] * len(m[0])
    return bare, [(re.sub(SIGN, '', t), role) for t, role in message], count


PIECES = .05                                               # of the words come in pieces
COUNTS = {'››': 2, '›': 1, '‹': -1}
SIGN = '|'.join(COUNTS)
SENTENCE = r'(?:[^.!?|]|[.!?](?=\S))+[.!?]*'


def write_texts(job):
    """One share of the training texts: (ids, side, tags, promise, weight of the tags, how each piece counts: see `meant`)."""
    code, kind, seed, count, vocab = job
    lang, rng, wp, out = language(code, seed), random.Random(seed), WordPiece(vocab), []
    for _ in range(count):
        if kind == 'dumps':
            marked = [(t.replace('\n', '|'), lang.dump_tags.get(g, 0), b) for t, g, b in lang.dump()]     # as the program shows it a line's end
            out.append((*pair(([], []), encode(marked, wp, rng, PIECES)), 0, 1, []))
        else:
            ctx, msg, promise, weight = lang.message()
            ctx, msg, counts = meant(ctx, msg)
            side = [encode([(t, lang.radar_tags.get(g, 0), True) for t, g in s], wp, rng, PIECES) for s in (ctx, msg)]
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
def vocabulary(lang, code, minilm):
    """The pieces that the texts are full of, then all words whose meaning is known."""
    with get_context('spawn').Pool(4) as pool:
        texts = sum(pool.map(sample_texts, [(code, i, 4000) for i in range(12)], chunksize=1), [])
    vocab = build(texts, lang.vocab_size, lang.whole_words, lang.never_whole)
    written = {w for t in texts for w, _, _ in words(t)}
    for w in known_words(minilm) if code == 'en' else sorted(portuguese_words().keys() & written):
        if w.isalpha() and w.isascii() and w not in lang.never_whole:
            vocab.setdefault(w, len(vocab))
    return vocab


def reader(lang, vocab, known):
    net = Reader(len(vocab), len(lang.radar_names), len(lang.dump_names))
    known = {name: torch.tensor(v) for name, v in known.items() if 'lean' not in name}      # while it learns it leans nowhere
    net.load_state_dict({**net.state_dict(), **known})
    return net


def supplies(code, vocab, o):
    """For ever: texts of one kind together, and whether they are dumps."""
    with get_context('spawn').Pool(o.threads) as pool:
        rows = {kind: sum(pool.map(write_texts, [(code, kind, o.seed * 1000 + i, count // o.threads, vocab) for i in range(o.threads)], chunksize=1), [])
                for kind, count in (('messages', 24 * o.steps), ('dumps', 24 * o.steps))}
    rng = random.Random(o.seed)
    messages, dumps = (batches(rows[kind], 2400, rng) for kind in rows)
    while True:
        heap = rng.random() < .4
        yield next(dumps if heap else messages), heap


def practise(net, supply, o):
    """A word that is seldom met learns only then: its row has a learner of its own."""
    new = [p for head in (net.promise, net.tags, net.dump, net.asked, net.needed) for p in head.parameters()]
    old = [p for part in (net.places, net.sides, net.first, net.layers) for p in part.parameters()]
    top = [o.top, o.top * (10 if o.anew else 2)]
    learner, rows = torch.optim.AdamW([{'params': old}, {'params': new}], o.top, weight_decay=.01), torch.optim.SparseAdam([net.words.weight], 3 * o.top)
    plans = [torch.optim.lr_scheduler.OneCycleLR(learner, top, total_steps=o.steps, pct_start=.1),
             torch.optim.lr_scheduler.LambdaLR(rows, lambda step: min(1, 10 * (step + 1) / o.steps) * (1 - step / o.steps))]
    start, shown = time.time(), []
    for step in range(1, o.steps + 1):
        texts, heap = next(supply)
        loss, parts = cost(net, texts, heap)
        learner.zero_grad(set_to_none=True)
        rows.zero_grad(set_to_none=True)
        loss.backward()
        torch.nn.utils.clip_grad_norm_(old + new, 1.)
        for each in (learner, rows, *plans):
            each.step()
        shown.append(parts)
        if step % 250 == 0:
            means = ', '.join(f'{name} {np.mean([p[name] for p in shown if name in p]):.3f}' for name in ('promise', 'tags', 'asked', 'needed', 'dumps'))
            print(f'{time.time() - start:.0f} s, step {step}: {means}', flush=True)
            shown = []


def cost(net, texts, heap):
    """How wrong the net is about these texts, and in what."""
    ids, mask, side, tags = tensors(texts)
    with torch.autocast('cpu', dtype=torch.bfloat16):
        promise, message, asked, needed, dump = (x.float() for x in net(ids, mask, side))
    wrong = F.cross_entropy((dump if heap else message).transpose(1, 2), tags, ignore_index=-100, reduction='none', label_smoothing=.03)
    weight = (tags != -100).float() * torch.tensor([r[4] for r in texts], dtype=torch.float).unsqueeze(1)
    wrong = (wrong * weight).sum() / weight.sum()
    if heap:
        return wrong, {'dumps': wrong.item()}
    y = torch.tensor([r[3] for r in texts], dtype=torch.float) * .98 + .01
    yes = -(torch.log_softmax(promise, -1) * torch.stack([1 - y, y], -1)).sum(-1).mean()
    counts = torch.tensor([(r[5] + [0] * ids.size(1))[:ids.size(1)] for r in texts], dtype=torch.float)
    chats = (counts > 0).any(1)
    which = -torch.log((torch.softmax(asked, -1) * (counts > 1)).sum(1)[chats] + 1e-6).sum() / len(texts)
    theirs = mask * (1 - side) * chats.unsqueeze(1) * (counts >= 0)
    theirs[:, 0] = 0
    quoted = F.binary_cross_entropy_with_logits(needed, (counts > 0).float(), reduction='none') * theirs
    quoted = (quoted.sum(1) / theirs.sum(1).clamp(min=1)).sum() / len(texts)
    return wrong + yes + which + 2 * quoted, {'promise': yes.item(), 'tags': wrong.item(), 'asked': which.item(), 'needed': quoted.item()}


def halfway(net, known):
    """Between what it knew and what it learnt now: that reads better than either."""
    now = net.state_dict()
    net.load_state_dict({**now, **{name: (now[name] + torch.tensor(v)) / 2 for name, v in known.items() if 'lean' not in name}})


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
        net.promise[-1].weight *= scale
        net.promise[-1].bias *= scale
        net.promise[-1].bias[1] += shift[0]
        sure = scale * z + shift > 0
    print(f'held back: {int((sure & (y > 0)).sum())} of {int(y.sum())} promises seen, {int((sure & (y < 1)).sum())} false alarms in {int((1 - y).sum())}; '
          f'confidence x {scale.item():.2f} + {shift.item():.2f}', flush=True)


# ---- the model folder
def keen(net):
    """What is missed costs more than a word too many: "nothing here" must be surer, in dumps most of all."""
    net.tags.lean[0], net.dump.lean[0] = -1.4, -3.05


def export(net, file):
    """As the program opens it; a file that is cut short never takes the good one's place."""
    x, names, outputs = torch.ones(1, 7, dtype=torch.long), ['input_ids', 'attention_mask', 'token_type_ids'], ['promessa', 'tags', 'pedido', 'citado', 'despejo']
    new = file.with_suffix('.new')
    torch.onnx.export(net, (x, x, x), str(new), input_names=names, output_names=outputs,
                      dynamic_axes={k: {1: 'n'} for k in names + outputs[1:]}, opset_version=13)
    shrink(new)
    new.replace(file)


def describe(lang, vocab, folder):
    known = dict(vocab)
    for w in lang.dictionary():                            # past the table's end: no text gives them, but the typing fixes know them
        known.setdefault(w, len(known))
    files = {'tokenizer.json': {'model': {'type': 'WordPiece', 'unk_token': '[UNK]', 'continuing_subword_prefix': '##', 'max_input_chars_per_word': 100,
                                          'vocab': known}, 'normalizer': {'type': 'BertNormalizer', 'lowercase': True}},
             'cabeca.json': lang.head(), 'verbos.json': lang.verbs()}
    for name, value in files.items():
        (folder / name).write_text(json.dumps(value, ensure_ascii=False, separators=(',', ':')) + '\n', 'utf8')


def main():
    a = argparse.ArgumentParser(description=__doc__)
    a.add_argument('language', choices=['pt', 'en'])
    a.add_argument('folder', type=Path)
    a.add_argument('--anew', type=Path, metavar='MINILM', help='forget all, begin with this: see first.py')
    a.add_argument('--steps', type=int, default=6000)
    a.add_argument('--top', type=float, default=1e-4, help='the fastest step')
    a.add_argument('--threads', type=int, default=os.cpu_count())
    a.add_argument('--seed', type=int, default=1)
    o = a.parse_args()
    torch.set_num_threads(o.threads)
    torch.manual_seed(o.seed)
    lang = language(o.language, 0)
    if o.anew:
        vocab = vocabulary(lang, o.language, o.anew)
        known = first(o.anew, o.language, vocab)
    else:
        known = learned(o.folder / 'osterlo.onnx')
        words_ = json.loads((o.folder / 'tokenizer.json').read_text('utf8'))['model']['vocab']
        vocab = {w: i for w, i in words_.items() if i < len(known['words.weight'])}
    net = reader(lang, vocab, known)
    practise(net, supplies(o.language, vocab, o), o)
    net.eval()
    if not o.anew:
        halfway(net, known)
    settle(net, lang, WordPiece(vocab))
    with torch.no_grad():
        keen(net)
    o.folder.mkdir(parents=True, exist_ok=True)
    export(net, o.folder / 'osterlo.onnx')
    describe(lang, vocab, o.folder)


if __name__ == '__main__':
    main()
