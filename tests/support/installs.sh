#!/usr/bin/env bash
# A user whose sudo wants no password gets what is missing, also where "sudo -v" wants one, and hears
# how much it is.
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
