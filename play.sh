#!/usr/bin/env bash
# Installs what is missing, builds the game and starts it.
. "$(dirname "$0")/setup.sh"
install_missing
if [ -z "${DISPLAY:-}${WAYLAND_DISPLAY:-}" ]; then
  say "There is no display here. ./test.sh Playthrough plays without one and saves pictures in build/pictures."
  exit 1
fi
build release game
exec build/release/game "$@"
