#!/usr/bin/env bash
# Builds the release benchmarks and prints a line per figure: all, or those with one of the given words in their names.
. "$(dirname "$0")/setup.sh"
install_missing
build release benches
export SDL_VIDEODRIVER=dummy SDL_AUDIODRIVER=dummy
exec build/release/benches "$@" 2>build/bench.log # where the log of the game goes
