#!/usr/bin/env bash
# Installs what is missing, builds the game and starts it.
. "$(dirname "$0")/setup.sh"
install_missing
build release game
if [ -z "${DISPLAY:-}${WAYLAND_DISPLAY:-}" ]; then
  say "There is no display here. ./play.sh --pictures FOLDER plays without one and saves pictures of the screens."
  [ "$1" = --pictures ] || exit 1
fi
exec build/release/game "$@"
