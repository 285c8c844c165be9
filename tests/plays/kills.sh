#!/usr/bin/env bash
# Kills the game at any moment of its first start, again and again: the next start always arrives.
#   kills.sh ORRIN [TIMES]
set -u
orrin=$1
times=${2:-25}
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT
cat >"$folder/start.play" <<'STEPS'
whenever "btn_ok"
whenever "btn_guest"
whenever "btn_skip_tale"
until scene "stage" within 90
wait 1
expect saved TermsAgreed 1
STEPS

start=("$orrin" --headless "$folder/start.play" --data "$folder/player")

# How long an undisturbed start takes here.
began=$(date +%s%N)
"${start[@]}" 2>"$folder/log" || { cat "$folder/log"; exit 1; }
whole=$(((($(date +%s%N) - began) / 1000000)))

for ((i = 1; i <= times; ++i)); do
    rm -rf "$folder/player"
    after=$((RANDOM * whole / 32768))
    "${start[@]}" 2>/dev/null &
    game=$!
    sleep "$(printf '%d.%03d' $((after / 1000)) $((after % 1000)))"
    kill -KILL $game 2>/dev/null
    wait $game 2>/dev/null
    if ! "${start[@]}" 2>"$folder/log"; then
        echo "Killed after $after of $whole ms, the next start did not arrive:"
        cat "$folder/log"
        exit 1
    fi
done
echo "$times kills, and the next start always arrived"
