#!/usr/bin/env bash
# Opens the test page, which types by itself, lets the helper read it, and gives what it saw to the model.
# Needs chromium, at-spi2-core, python3-gi and gir1.2-atspi-2.0, and a screen (or xvfb-run before it).
set -euo pipefail
cd "$(dirname "$0")/../.."
if [ -z "${RADAR_LINUX_BUS:-}" ]; then RADAR_LINUX_BUS=1 exec dbus-run-session -- "$0"; fi

mkdir -p data
profile=$(mktemp -d)
root=$([ "$(id -u)" = 0 ] && echo --no-sandbox || true)
ACCESSIBILITY_ENABLED=1 chromium $root --user-data-dir="$profile" --no-first-run --force-renderer-accessibility \
  --app="file://$PWD/prototipos/radar-linux/zap.html#auto" >/dev/null 2>&1 &
browser=$!
trap 'kill "$browser" 2>/dev/null || true; wait "$browser" 2>/dev/null || true; rm -rf "$profile"' EXIT
timeout 90 /usr/bin/python3 prototipos/radar-linux/ajudante.py > data/radar_ff_auto.jsonl
node scripts/run.mjs prototipos/radar-linux/ponta_a_ponta.ts
