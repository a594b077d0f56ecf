#!/usr/bin/env bash
# Installs what is missing, builds and runs the tests: all, or those with WORD in their names.
. "$(dirname "$0")/setup.sh"
install_missing
build tests tests
export SDL_VIDEODRIVER=dummy SDL_AUDIODRIVER=dummy ASAN_OPTIONS=detect_leaks=0
exec build/tests/tests ${1:+--gtest_filter="*$1*"} --gtest_brief="${BRIEF:-1}"
