#!/usr/bin/env bash
# Plays at random while everything goes wrong: answers are lost, calls refused, the network goes for
# seconds, the server has something to announce, the game is killed. In the end, what the player
# earned less what he spent, what the server has booked and what the screen shows are the same.
#   trouble.sh ORRIN [RUNS] [FIRST]
set -u
orrin=$1
runs=${2:-100}
first=${3:-1}
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT

# Everybody begins as the same newcomer, whose lessons are over.
cat >"$folder/newcomer.play" <<'STEPS'
whenever "btn_ok"
whenever "btn_guest"
until scene "stage" within 90
wait 1
request 53 tutorialNum=40430000
server set Ruby 5000
STEPS
"$orrin" --headless "$folder/newcomer.play" --data "$folder/newcomer" 2>"$folder/log" ||
    { cat "$folder/log"; exit 1; }

pick() { # one of the arguments, into $picked
    local place=$((RANDOM % $# + 1))
    picked=${!place}
}

# A play of one evening.
evening() {
    local step kind
    echo 'whenever "btn_retry"'
    echo 'until scene "stage" within 60'
    echo 'wait 3'
    for ((step = 0; step < 30; ++step)); do
        case $((RANDOM % 30)) in
        0 | 1 | 2 | 3) echo "do earn coin $((RANDOM % 5000))" ;;
        4) echo "do earn key $((RANDOM % 9))" ;;
        5 | 6 | 7) echo "do level 10100001 $((RANDOM % 4 + 1))" ;;
        8 | 9) pick "1 31400207 30" "1 31400205 30" "5 31500003 60" "3 31711002 60"
            echo "do buy $picked" ;;
        10) echo "do chest 31600002 60" ;;
        11) echo "do build 10100001 $((RANDOM % 5 + 1))" ;;
        12 | 13) echo "do section" ;;
        14 | 15) echo "do section-end $((RANDOM % 9 + 1))" ;;
        16) echo "do boss 21100101 1" ;;
        17) echo "do boss-end 30 1" ;;
        18) pick "quest 33100010" "quest 33100009" "mail" "letter 1" "daily 40220501" "daily-end 1" \
            "treasure 1 41100101" "treasure-end 1 41100101 1"
            echo "do $picked" ;;
        19 | 20 | 21)
            pick 21 28 31 56 58 68 75 76 94 95 26
            kind=$picked
            pick "drop-reply" "drop-reply" "trouble" "code 2006" "code 1003"
            echo "server $picked $kind" ;;
        22) echo "server event $((RANDOM % 2 * 111))" ;;
        23) echo "server heal" ;;
        24) echo "network off" ;;
        25) echo "network on" ;;
        26) echo "server slow 0.$((RANDOM % 9))" ;;
        27) printf 'background\nwait 5\nforeground\n' ;;
        28) pick "slow 3" "down" "up" && echo "server $picked" ;;
        29)
            printf 'network on\nrestart\n'
            pick 21 28 31 56 58 58 76 && kind=$picked
            pick "drop-reply" "trouble" "code 2006" "slow 1"
            printf 'server %s %s\nuntil scene "stage" within 90\n' "$picked" "$kind" ;;
        esac
        # Often the next thing happens before the answer to this one.
        pick 0 0 0.05 0.05 0.3 1.2 4
        [ "$picked" = 0 ] || echo "wait $picked"
    done
    # Before the first blow of the last start falls, everything is booked.
    printf 'wait 0.1\nserver heal\nnetwork on\nrestart\nuntil scene "stage" within 90\n'
    cat <<STEPS
expect have coin 0 saved Coin
expect have key 0 saved DungeonKey
expect have ruby 0 saved Ruby
expect have stone 0 saved Stone
expect have level 10100001 saved "(SELECT Lv FROM hero WHERE HeroID = 10100001)"
expect have build 10100001 saved "(SELECT BuildUp FROM hero WHERE HeroID = 10100001)"
expect have stage 0 saved "(SELECT PlayStage FROM zone)"
expect saved "(SELECT Coin FROM due)" 0
expect have earned 3992 saved "plus(Coin, (SELECT sum_of(Cost) FROM game.tb_hero_level l JOIN hero h ON l.Lv < h.Lv))"
expect have earned 3994 saved "DungeonKey + (SELECT ifnull(sum(Quantity * First), 0) FROM play JOIN game.tb_boss_battle_level l ON l.Id = Target WHERE Type = 3 AND Over = 1)"
STEPS
}

# Evenings pass side by side. One that ends badly leaves its play and what was wrong.
play() {
    cp -r "$folder/newcomer" "$folder/$1"
    "$orrin" --headless "$folder/$1.play" --data "$folder/$1" 2>"$folder/$1.log" ||
        echo "$1" >>"$folder/bad"
    rm -rf "${folder:?}/$1"
}
touch "$folder/bad"
for ((run = first; run < first + runs; ++run)); do
    RANDOM=$run
    evening >"$folder/$run.play"
    play "$run" &
    while [ "$(jobs -r | wc -l)" -ge "${JOBS:-4}" ]; do wait -n; done
done
wait
for run in $(sort -n "$folder/bad" | head -n 3); do
    echo "--- evening $run"
    cat "$folder/$run.play"
    grep -v "No answer\|no answer\|result code" "$folder/$run.log" | head -n 40
done
bad=$(wc -l <"$folder/bad")
echo "$runs evenings, $bad of them wrong: $(sort -n "$folder/bad" | head -n 40 | tr '\n' ' ')"
exit $((bad > 0))
