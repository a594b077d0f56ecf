#!/usr/bin/env bash
# Installs what is missing, builds and runs the tests: all, or those with WORD in their names. The playthrough keeps
# its pictures in build/pictures. KIND=release runs them without sanitizers, as fast as the game itself.
. "$(dirname "$0")/setup.sh"
install_missing
kind=${KIND:-tests}
build "$kind" tests
# Freed memory is watched for as long as 16 MB hold it. With the usual 256 MB, passwords take the server seconds.
export SDL_VIDEODRIVER=dummy SDL_AUDIODRIVER=dummy ASAN_OPTIONS=detect_leaks=0:quarantine_size_mb=16 UBSAN_OPTIONS=abort_on_error=1
run() { "build/$kind/tests" ${1:+--gtest_filter="*$1*:*${1^}*"} --gtest_brief="${BRIEF:-1}"; }
[ -n "$1" ] && { run "$1"; exit; }

# All of them: a share for each core, which has a log of its own until it ends.
export GTEST_TOTAL_SHARDS=${JOBS:-$(nproc)}
for ((share = 0; share < GTEST_TOTAL_SHARDS; ++share)); do
  GTEST_SHARD_INDEX=$share run >"build/$kind/share-$share.log" 2>&1 &
done
failed=0
while ((share-- > 0)); do wait -n || failed=1; done
cat "build/$kind"/share-*.log
exit $failed
