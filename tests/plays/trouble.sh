#!/usr/bin/env bash
# Plays at random, on the road and beside it, while everything goes wrong: answers are lost, calls refused,
# the network goes for seconds, the server has something to announce, files can't be read, the game is
# killed. After each evening, what the player earned less what he spent, what the server has booked and what
# the screen shows are the same.
#   trouble.sh ORRIN [EVENINGS] [SEED]        PLAYERS=4 of them play side by side
set -u
orrin=$1
evenings=${2:-100}
seed=${3:-1}
players=${PLAYERS:-4}
here=$(cd "$(dirname "$0")" && pwd)
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT

# Everybody begins as the same newcomer, whose lessons are over.
cat >"$folder/newcomer.play" <<'STEPS'
whenever "btn_ok"
whenever "btn_guest"
whenever "btn_skip_tale"
until scene "stage" within 90
wait 1
request 53 tutorialNum=40430000
server set Ruby 2000
server sql UPDATE weapon SET Quantity = 300
server sql "UPDATE zone SET Clear = 1, MaxStage = 99, ProductTime = now() - 90000"
server sql "INSERT INTO zone(Id, Clear, MaxStage, ProductTime) VALUES(50110002, 1, 99, now() - 90000)"
server sql INSERT INTO zone(Id, Clear, MaxStage) VALUES(50110003, 0, 76)
do gift-seen
restart
until scene "stage" within 90
until have state 10100003 2 within 90     # two heroes join
wait 3
try btn_ok
wait 1
do earn coin 2000000
open heroes
wait 0.5
tap "hero.row.10100001>btn_level_100"
wait 0.2
tap "hero.row.10100001>btn_level_up"
tap "hero.row.10100002>btn_level_up"
tap "hero.row.10100003>btn_level_up"
wait 3
expect have level 10100003 101
STEPS
"$orrin" --headless "$folder/newcomer.play" --data "$folder/newcomer" 2>"$folder/log" ||
    { cat "$folder/log"; exit 1; }

pick() { # one of the arguments, into $picked
    local place=$((RANDOM % $# + 1))
    picked=${!place}
}

# By real taps. What isn't there, or lies under something else, is left alone.
taps() { # buttons, with a moment after each
    local button
    for button in "$@"; do
        pick 0.1 0.3 0.6 1.2
        printf 'try "%s"\nwait %s\n' "$button" "$picked"
    done
}
shop() {
    pick 31400202 31400205 31400201 31600002 31600003
    taps "ShopHud.button" "offer.$picked>btn_slot" btn_right btn_left btn_back
}
heroes() {
    taps btn_menu "notice.hero.button" "hero.row.10100001>btn_level_up" \
        "hero.row.10100001>btn_hero_info" btn_tab_C btn_buildup btn_buildup btn_back btn_back btn_close
}
quests() {
    pick 33100010 33100009 33100001
    taps "notice.mission.button" "quest.$picked>btn_get" "quest.$picked>btn_get" btn_back
}
weapon() {
    taps btn_menu "notice.hero.button" "hero.row.10100001>btn_hero_info" btn_buildup btn_buildup btn_ok \
        btn_back btn_back btn_close
}
workshops() {
    taps btn_menu "notice.product.button" "slot_0>btn_collect" "slot_2>btn_collect" btn_back btn_close
}
away() {
    pick 5 4000 && printf 'background\nwait %s\nforeground\nwait 1\n' "$picked"
    pick btn_left btn_right && taps "$picked"  # taken plainly, or doubled by a video
}
blessings() {
    taps btn_menu "notice.party.button" btn_tab_R "blessing.32701001>btn_slot" button_up button_up
    printf 'key back\nwait 0.3\ntry btn_cancel\n'  # with nothing left to close, it asks to quit
    taps btn_back btn_close
}
# Into a side battle, as far as the door opens, and back on some way. Nothing else happens meanwhile but
# what happens to the calls: it has the screen for itself.
side() {
    local begin=56 end=58
    taps btn_menu "notice.dungeon.button"
    case $((RANDOM % 5)) in
    0 | 1)
        pick btn_minus btn_plus "door_2>btn_slot" "door_3>btn_slot" btn_10
        taps "way_1>btn_slot" "$picked"
        ;;
    2 | 3)
        pick 1 2 3
        taps "way_2>btn_slot" "door_$picked>btn_slot"
        ;;
    4)
        taps "way_3>btn_slot" "hero.card.10100001>btn_slot" "slot_01>btn_slot" \
            "hero.card.10100002>btn_slot" "slot_02>btn_slot"
        begin=94 end=95
        ;;
    esac
    pick "" "" "" "drop-reply $begin" "code 2006 $begin" "trouble $begin" && echo "server ${picked:-heal}"
    pick button_enter button_enter button_enter button_instant && taps "$picked"
    pick 3 6 12 && echo "drum $picked"
    pick "" "" "drop-reply $end" "code 2002 $end" "trouble $end" "slow 2"
    printf 'wait 5\ntry container.start\nserver %s\n' "${picked:-heal}"
    pick 1 8 20 60 && echo "wait $picked"
    case $((RANDOM % 5)) in
    0) printf 'network on\nrestart\nuntil scene "stage" within 90\n' ;;
    1) taps btn_exit btn_ok ;;
    2) away ;;
    esac
    printf 'wait 3\ndrum 0\nserver heal\nnetwork on\nuntil node StageNavigatorBar within 150\nwait 2\n'
    taps btn_ok btn_back btn_back btn_close
}
letters() { taps "notice.inbox.button" letter.1 btn_receive btn_close2 btn_cancel; }

something() {
    local kind spoilt
    # A lost connection, friends who join, and what was won.
    printf 'try btn_retry\ntry btn_ok\ntry reward_panel\n'
    case $((RANDOM % 37)) in
    0 | 1 | 2 | 3) echo "do earn coin $((RANDOM % 5000))" ;;
    4) echo "do earn key $((RANDOM % 9))" ;;
    5) taps "hero.slot.1>btn_hero" "hero.slot.1>btn_hero" ;;
    6 | 7 | 8 | 9) shop ;;
    10) heroes ;;
    11) pick quests letters && $picked ;;
    12 | 13) echo "do section" ;;
    14 | 15) echo "do section-end $((RANDOM % 9 + 1))" ;;
    16) printf 'do earn key 4\ndo boss 21100101 1\n' ;;  # its door asks for them
    17) echo "do boss-end 30 1" ;;
    18) pick "buy 3 31711002 60" "daily 40220501" "daily-end 1" "treasure 1 41100101" \
        "treasure-end 1 41100101 1" "lose" "time-out"
        echo "do $picked" ;;
    19 | 20 | 21)
        pick 15 21 28 31 41 42 56 58 64 65 68 75 76 84 89 94 95 26 && kind=$picked
        pick "drop-reply" "drop-reply" "trouble" "code 2006" "code 1003"
        echo "server $picked $kind" ;;
    22) echo "server event $((RANDOM % 2 * 111))" ;;
    23) echo "server heal" ;;
    24) echo "network off" ;;
    25) echo "network on" ;;
    26) echo "server slow 0.$((RANDOM % 9))" ;;
    27) away ;;
    28) pick "slow 3" "down" "up" && echo "server $picked" ;;
    29)
        pick settings.plist userdata.db "" "" && spoilt=$picked
        [ -z "$spoilt" ] || echo "spoil $spoilt"
        printf 'network on\nrestart\n'
        [ "$spoilt" != settings.plist ] || echo 'error "settings.plist is damaged"'
        pick 21 28 31 56 58 58 64 76 && kind=$picked
        pick "drop-reply" "trouble" "code 2006" "slow 1"
        printf 'server %s %s\nuntil scene "stage" within 90\n' "$picked" "$kind" ;;
    30) workshops ;;
    31) pick weapon blessings && $picked ;;
    32) echo "do request 26" ;;
    33) printf 'do zone-end\nwait 3\n' ;;
    34 | 35 | 36) side ;;
    esac
    # Often the next thing happens before the answer to this one.
    pick 0 0 0 0.05 0.05 0.3 1.2 4
    [ "$picked" = 0 ] || echo "wait $picked"
}

# Before the first blow after the last start falls, everything is booked.
check() {
    cat <<'STEPS'
wait 0.1
server heal
network on
until no node "NetworkErrorPopup"
wait 3
do request 26
until have ruby 0 saved Ruby
expect have blessing 32701001 saved "(SELECT ifnull(max(BuildUp), 0) FROM passive WHERE Id = 32701001)"
expect have grade 30210101 saved "(SELECT Grade FROM weapon WHERE Id = 30210101)"
until have copies 30210101 saved "(SELECT Quantity FROM weapon WHERE Id = 30210101)" within 60  # a chest's
expect have steps 30210101 saved "(SELECT BuildUp FROM weapon WHERE Id = 30210101)"
server set Ruby 2000
restart
until scene "stage" within 90
STEPS
    echo "include $here/books.steps"
    echo 'expect have earned 3992 saved "plus(Coin, (SELECT sum_of(Cost) FROM game.tb_hero_level l JOIN hero h ON l.Lv < h.Lv))"'
}

play() { # a number of evenings
    RANDOM=$((seed * 100 + $1))
    cat >"$folder/$1.play" <<'STEPS'
whenever "NetworkErrorPopup>btn_retry"
whenever "OfflineRewardPopup>btn_left"
whenever "EventResult>btn_ok"
whenever btn_leave
whenever btn_collect
whenever btn_ok
whenever container.start
until scene "stage" within 60
wait 3
STEPS
    for ((evening = 0; evening < $2; ++evening)); do
        for ((step = 0; step < 20; ++step)); do
            something
            echo 'expect have surplus 0 0'  # whatever the server has booked or not
        done
        check
    done >>"$folder/$1.play"
    cp -r "$folder/newcomer" "$folder/$1"
    "$orrin" --headless "$folder/$1.play" --data "$folder/$1" 2>"$folder/$1.log" && return
    # From the last good start on.
    local line
    line=$(sed -n "s|^$folder/$1.play:\([0-9]*\):.*|\1|p" "$folder/$1.log" | head -n 1)
    {
        echo "--- player $1 of seed $seed"
        head -n "${line:-0}" "$folder/$1.play" | tail -n 60
        grep -A 3 "^$folder/$1.play:[0-9]" "$folder/$1.log" | head -n 4
    } >>"$folder/bad"
}

touch "$folder/bad"
for ((player = 1; player <= players; ++player)); do
    play "$player" $(((evenings + players - 1) / players)) &
done
wait
cat "$folder/bad"
[ -s "$folder/bad" ] && exit 1
echo "$evenings evenings of trouble, and every book agrees"
