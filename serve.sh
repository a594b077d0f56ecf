#!/usr/bin/env bash
# Starts the online side on this machine: Redis with a data folder of its own, and the server beside it. What dies is started
# again; both end when this is stopped. Options go to the server (src/server/main.cpp); ./serve.sh --operator=NAME makes a
# player an operator.
. "$(dirname "$0")/setup.sh"
install_missing
build release server
folder=${SERVER_DATA:-${XDG_DATA_HOME:-$HOME/.local/share}/emberwing-server}
socket=$folder/redis.sock
server=(build/release/server --redis="$socket" "$@")

# keep NAME COMMAND: runs it for ever, unless it dies at once each time.
keep() {
  local name=$1 child started deaths=0
  shift
  trap 'kill "$child" 2>/dev/null; wait "$child"; exit' TERM
  for (( ; ; )); do
    started=$SECONDS
    "$@" &
    child=$!
    wait "$child" 2>/dev/null
    sleep 1
    [ $((SECONDS - started)) -gt 10 ] && deaths=0
    [ $((++deaths)) = 5 ] && { say "$name dies as soon as it is started, and is given up."; exit 1; }
    say "$name has died and is started again."
  done
}
is_redis_up() { redis-cli -s "$socket" ping >/dev/null 2>&1; }

mkdir -p "$folder" && chmod 700 "$folder"
trap 'kill $(jobs -p) 2>/dev/null; wait' EXIT
trap exit INT TERM
if ! is_redis_up; then
  keep "Redis (see $folder/redis.log)" redis-server --port 0 --unixsocket "$socket" --dir "$folder" --appendonly yes \
    --save '' --logfile "$folder/redis.log" &
  until is_redis_up; do
    kill -0 $! 2>/dev/null || exit 1
    sleep 0.1
  done
fi
ulimit -n "$(ulimit -Hn)" # a player is an open file
if [[ "$*" == *--operator=* ]]; then
  "${server[@]}"
  exit
fi
say "Games on this machine find the server by themselves: ./play.sh --player=ANNA in one window, --player=BEN in another."
keep "The server" "${server[@]}" &
wait -n
exit 1
