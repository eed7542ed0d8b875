"""Lets a model compute only what it is asked for. The runtime works a whole graph through, whichever output is wanted; so the
readers of messages and those of dumps become branches, and one more input says which kind of text this is."""
from onnx import TensorProto, helper

IS_DUMP = 'is_dump'                                        # 1 at each piece of a dump, 0 at each of a message


def needed(nodes, outputs):
    """The places of the nodes that these outputs come from."""
    maker, found, ahead = {o: i for i, n in enumerate(nodes) for o in n.output}, set(), list(outputs)
    while ahead:
        place = maker.get(ahead.pop())
        if place is not None and place not in found:
            found.add(place)
            ahead += nodes[place].input
    return found


def branch(graph, messages=('promessa', 'tags', 'pedido', 'citado'), dumps=('despejo',)):
    nodes, ask = list(graph.node), helper.make_node
    mine, theirs = needed(nodes, messages), needed(nodes, dumps)
    weights = {i for i, n in enumerate(nodes) if n.input and n.input[-1].endswith(('.half', '.small', '.step'))}      # widened once, when the model is opened
    shared = (mine & theirs) | weights
    first = [nodes[i] for i in sorted(shared)]
    first += [ask('ReduceMax', [IS_DUMP], [IS_DUMP + '.most'], keepdims=0), ask('Cast', [IS_DUMP + '.most'], [IS_DUMP + '.yes'], to=TensorProto.BOOL)]

    def body(name, nodes, outputs):
        return helper.make_graph(nodes, name, [], [helper.make_tensor_value_info(o, TensorProto.FLOAT, None) for o in outputs])

    def either(outputs, places, branches):
        inner = {o: o + '.read' for o in outputs}
        for n in (nodes[i] for i in places - shared):
            n.input[:], n.output[:] = ([inner.get(x, x) for x in names] for names in (n.input, n.output))
        read = body('read', [nodes[i] for i in sorted(places - shared)], inner.values())
        nothing = [ask('Constant', [], [o + '.unread'], value=helper.make_tensor(o, TensorProto.FLOAT, [0], [])) for o in outputs]
        unread = body('unread', nothing, [o + '.unread' for o in outputs])
        return ask('If', [IS_DUMP + '.yes'], outputs, **dict(zip(branches, (read, unread))))

    new = first + [either(messages, mine, ('else_branch', 'then_branch')), either(dumps, theirs, ('then_branch', 'else_branch'))]
    del graph.node[:]
    graph.node.extend(new)
    graph.input.append(helper.make_tensor_value_info(IS_DUMP, TensorProto.INT64, [1, 'n']))


def all_nodes(graph):
    for n in graph.node:
        yield n
        for a in n.attribute:
            if a.HasField('g'):
                yield from all_nodes(a.g)
