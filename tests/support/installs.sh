#!/usr/bin/env bash
# A user whose sudo wants no password gets what is missing, also where "sudo -v" wants one, and hears
# how much it is.
# After a move of the folder the old build goes; while something else is wrong, it stays.
#   installs.sh BUILD
set -eu
stubs=$(mktemp -d)
trap 'rm -rf "$stubs"' EXIT
stub() {
    printf '#!/bin/sh\n%s\n' "$2" >"$stubs/$1"
    chmod +x "$stubs/$1"
}
stub id 'echo 1000'
stub sudo '[ "$1" != -v ] && AS_ROOT=yes exec "$@"'
stub apt-get '[ -n "$AS_ROOT" ] && echo "Need to get 370 MB of archives."'
for program in dpkg-query cmake sleep; do stub $program ''; done
said=$(PATH=$stubs:$PATH "$1")
[[ $said == *"370 MB to fetch"* ]] || { echo "$said"; exit 1; }

project="$stubs/my project"
mkdir -p "$project/build/play"
cp -r "$(dirname "$1")" "$project/tools"
touch "$project/build/play/old"
stub cmake 'echo "a fault" >&2; exit 1'
if said=$(PATH=$stubs:$PATH "$project/tools/build" 2>&1); then echo "$said"; exit 1; fi
[[ $said == *"a fault"* && -e $project/build/play/old ]] || { echo "$said"; ls "$project/build"; exit 1; }
stub cmake '[ ! -e build/play/old ] && mkdir -p build/play'
PATH=$stubs:$PATH "$project/tools/build" >/dev/null
[ "$(ls "$project/build")" = play ] || { ls "$project/build"; exit 1; }
