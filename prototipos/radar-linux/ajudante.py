"""Writes each message sent in the test page as a JSON line, read through the accessibility bus.

A message counts as sent when it has joined the list as the person's own.
"""

import json
import sys
import time

import gi

gi.require_version("Atspi", "2.0")
from gi.repository import Atspi, GLib  # noqa: E402

TITLE = "Teste do radar"
CHAT = "Conversa com "
EVERY = 0.1  # seconds
ROWS = 8


def find(node, wanted, depth=25):
    """The first node below that `wanted` accepts; a page changes while it is read, so what is gone is passed over."""
    try:
        if wanted(node):
            return node
        children = [node.get_child_at_index(i) for i in range(node.get_child_count())]
    except GLib.Error:
        return None
    for child in children if depth else []:
        found = child and find(child, wanted, depth - 1)
        if found:
            return found
    return None


def named(text):
    return lambda node: text in (node.get_name() or "")


def text_of(node):
    """A list item has no text of its own, only pieces of text below it."""
    name = node.get_name() if node.get_role() == Atspi.Role.STATIC else ""
    return name or "".join(text_of(node.get_child_at_index(i)) for i in range(node.get_child_count()))


def wait_for_page():
    while True:
        page = find(Atspi.get_desktop(0), lambda n: n.get_role() == Atspi.Role.DOCUMENT_WEB and TITLE in n.get_name())
        if page:
            return page
        time.sleep(0.3)


def main():
    page = wait_for_page()
    messages = find(page, named("Mensagens"))
    other_side = find(page, named(CHAT)).get_name().removeprefix(CHAT)
    rows = []
    while "FIM" not in page.get_name():
        for index in range(len(rows), messages.get_child_count()):
            text = text_of(messages.get_child_at_index(index))
            own = not text.startswith(f"{other_side}: ")
            if own:
                print(json.dumps({"kind": "sent", "text": text, "context": rows[-ROWS:]}, ensure_ascii=False), flush=True)
            rows.append(f"Você: {text}" if own else text)
        time.sleep(EVERY)
        page.clear_cache()
        messages.clear_cache()


try:
    main()
except GLib.Error as gone:
    print("page closed:", gone.message, file=sys.stderr)
