#!/usr/bin/env bash
# What the command line says: folders are meant as seen from where the game was started, and the
# player's is one player, whatever the chances.
#   folders.sh ORRIN
set -eu
orrin=$1
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT
ln -s "$(dirname "$(dirname "$orrin")")/content" "$folder/content"
cat >"$folder/start.play" <<'STEPS'
whenever "btn_ok"
whenever "btn_guest"
whenever "btn_skip_tale"
until scene "stage" within 90
shot stage.png
STEPS
cd "$folder"
for start in 1 2; do
    echo "expect saved LoginCount $start" >>start.play
    "$orrin" --headless start.play --data player --content content --shots shots \
        --seed $start 2>said || { cat said; exit 1; }
    sed -i '$d' start.play
    [ -s shots/stage.png ] || { echo "no picture in shots"; exit 1; }
    if grep -i "can't be read\|missing" player/log.txt; then exit 1; fi
done

# A scene that is named there has the game and its server behind it.
cat >scene.play <<'STEPS'
wait 0.5
click "Corvanne Debug GUI" "START GAME"
include start.play
STEPS
"$orrin" --headless scene.play --content content --shots "" --scene gui 2>said || { cat said; exit 1; }
