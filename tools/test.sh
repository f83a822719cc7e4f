#!/usr/bin/env bash
# Runs all tests as they were built, side by side, and tells of those that fail. ./check calls it under a display.
set -uo pipefail
cd "$(dirname "$0")/.."
export DOTNET_CLI_UI_LANGUAGE=en

# One process goes through the gallery's pages in one window: several share them.
shares=$((($(nproc 2>/dev/null || echo 4) + 1) / 2))
shares=$((shares > 4 ? 4 : shares))

# What tests and tools leave behind goes with it, also when they are killed.
out=$(mktemp -d)
trap 'rm -rf "$out"' EXIT
export TMPDIR=$out

# run NAME PROJECT [OPTION...]: tests of a project; says how it ended. A test that takes half an hour hangs: the longest one goes through
# all pages in nine languages, which takes a busy machine more than eight minutes.
run() {
    local log="$out/$1" project=$2
    shift 2
    dotnet test "artifacts/bin/$project/debug/Duskroll.$project.dll" --nologo --logger 'console;verbosity=minimal' \
        --results-directory "$out/results" --blame-hang-timeout 30m --blame-hang-dump-type none "$@" >"$log" 2>&1
    local status=$? counts
    counts=$(grep -oE 'Failed: +[0-9]+, Passed: +[0-9]+' "$log" | tr -dc '0-9 ')
    set -- $counts
    # A run that broke off counts as a failure, even when no single test does.
    [ "$status" -eq 0 ] && [ "${2:-0}" -gt 0 ] || [ "${1:-0}" -gt 0 ] || set -- 1 "${2:-0}"
    echo "$1 $2" >"$log.counts"
    [ "$1" -eq 0 ] || grep -vE '^(Test run for|A total of|VSTest|Starting test|Results File|Attachments|  /tmp|Data collector)|\[xUnit.net|^   at System\.R' "$log"
}

run game Game.Tests &
run engine Engine.Tests &
run desktop Desktop.Tests --filter 'FullyQualifiedName!~ShowsSomething' &
for ((share = 1; share <= shares; share++)); do
    GALLERY_SHARE=$share/$shares run "pages-$share" Desktop.Tests --filter 'FullyQualifiedName~ShowsSomething' &
done
wait

cat "$out"/*.counts | awk '{ failed += $1; passed += $2 } END { print passed + 0 " passed, " failed + 0 " failed"; exit failed > 0 }'
