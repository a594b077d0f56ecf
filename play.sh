#!/usr/bin/env bash
# Installs what is missing, builds the game and starts it: as a player does, right at a place that is being worked on
# (./play.sh enemy 107; wrong words list the others), or with the operators' tools (./play.sh operator). With
# --picture FILE it needs no display.
. "$(dirname "$0")/setup.sh"
install_missing
if [ -z "${DISPLAY:-}${WAYLAND_DISPLAY:-}" ] && [[ " $* " != *" --picture "* ]]; then
  say "There is no display here. \"./play.sh level 3 --picture FILE\" needs none, nor does \"./test.sh Playthrough\"."
  exit 1
fi
build release game
exec build/release/game "$@"
