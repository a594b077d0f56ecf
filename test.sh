#!/usr/bin/env bash
# Installs what is missing, builds and runs the tests: all, or those with WORD in their names. The playthrough keeps
# its pictures in build/pictures. KIND=release runs them without sanitizers, as fast as the game itself.
. "$(dirname "$0")/setup.sh"
install_missing
kind=${KIND:-tests}
build "$kind" tests
export SDL_VIDEODRIVER=dummy SDL_AUDIODRIVER=dummy ASAN_OPTIONS=detect_leaks=0 UBSAN_OPTIONS=abort_on_error=1
exec "build/$kind/tests" ${1:+--gtest_filter="*$1*:*${1^}*"} --gtest_brief="${BRIEF:-1}"
