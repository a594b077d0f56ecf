#!/usr/bin/env bash
# Starts the online side on this machine: Redis with a data folder of its own, and the server beside it. Both end when this
# is stopped. Options go to the server (src/server/main.cpp); ./serve.sh --operator=NAME makes a player an operator.
. "$(dirname "$0")/setup.sh"
install_missing
build release server
folder=${SERVER_DATA:-${XDG_DATA_HOME:-$HOME/.local/share}/emberwing-server}
socket=$folder/redis.sock
mkdir -p "$folder" && chmod 700 "$folder"
trap 'kill $(jobs -p) 2>/dev/null; wait' EXIT
trap exit INT TERM
if ! redis-cli -s "$socket" ping >/dev/null 2>&1; then
  redis-server --port 0 --unixsocket "$socket" --dir "$folder" --appendonly yes --save '' >"$folder/redis.log" &
  until redis-cli -s "$socket" ping >/dev/null 2>&1; do
    kill -0 $! 2>/dev/null || { cat "$folder/redis.log"; say "Redis could not start."; exit 1; }
    sleep 0.1
  done
fi
[[ "$*" == *--operator=* ]] ||
  say "Games on this machine find the server by themselves: ./play.sh --player=ANNA in one window, --player=BEN in another."
ulimit -n "$(ulimit -Hn)" # a player is an open file
build/release/server --redis="$socket" "$@" &
wait $!
