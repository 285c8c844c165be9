#!/usr/bin/env bash
# What the command line says: folders are meant as seen from where the game was started, and the
# player's is one player, whatever the chances.
#   folders.sh ORRIN
set -eu
orrin=$1
here=$(cd "$(dirname "$0")" && pwd)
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
export http_proxy=http://127.0.0.1:9 all_proxy=http://127.0.0.1:9  # it knows nothing of this machine
for start in 1 2; do
    echo "expect saved LoginCount $start" >>start.play
    "$orrin" --headless start.play --data player --content content --shots shots \
        --seed $start 2>said || { cat said; exit 1; }
    sed -i '$d' start.play
    [ -s shots/stage.png ] || { echo "no picture in shots"; exit 1; }
    if grep -i "can't be read\|missing" player/log.txt; then exit 1; fi
done

# While somebody else has the player's folder, nobody starts a newcomer there.
if flock player/.lock "$orrin" --headless start.play --data player --content content --shots "" 2>said; then
    exit 1
fi
grep -q "in the game already" said || { cat said; exit 1; }

# A scene that is named there has the game and its server behind it.
cat >scene.play <<'STEPS'
wait 0.5
click "Corvanne Debug GUI" "START GAME"
include start.play
STEPS
"$orrin" --headless scene.play --content content --shots "" --scene gui 2>said || { cat said; exit 1; }

# An error in the log fails a play, even if its last tap brings it: here a page has no layout.
cp -rs "$folder/content/" damaged
rm damaged/res/dev/csb/menu/option/content/coupon/popup_coupon.csb
cat >last.play <<STEPS
include $here/newcomer.steps
tap btn_menu
wait 0.5
tap "notice.option.button"
wait 0.6
tap "slot_03>btn_slot"
STEPS
if "$orrin" --headless last.play --content damaged --shots "" 2>said; then cat said; exit 1; fi
grep -q "there was: layout .*popup_coupon.csb is missing" said || { cat said; exit 1; }
