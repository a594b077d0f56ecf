#!/usr/bin/env bash
# For the loop of editing and trying: builds the game and the tests without sanitizers, says only what went wrong,
# and runs the tests with WORD in their names.
. "$(dirname "$0")/setup.sh"
JOBS=${JOBS:-3} build quick "tests game"
[ -z "$1" ] && exit
export SDL_VIDEODRIVER=dummy SDL_AUDIODRIVER=dummy
exec build/quick/tests --gtest_filter="*$1*" --gtest_brief="${BRIEF:-1}"
