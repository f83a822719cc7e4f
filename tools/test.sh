#!/usr/bin/env bash
# Runs all tests in parallel, without building them, and prints the failed ones. ./check calls it with a display.
set -uo pipefail
cd "$(dirname "$0")/.."
. tools/tell.sh
export DOTNET_CLI_UI_LANGUAGE=en

# A process tests the gallery's pages one by one in a single window, so several processes share them.
shares=$((($(nproc 2>/dev/null || echo 4) + 1) / 2))
shares=$((shares > 4 ? 4 : shares))

# Temporary folder of all tests and tools, deleted even if they are killed.
out=$(mktemp -d)
trap 'rm -rf "$out"' EXIT
export TMPDIR=$out

# run NAME PROJECT [OPTION...]: runs a project's tests and prints the result. The timeout is half an hour, since the longest test
# (all pages in nine languages) takes more than eight minutes on a busy machine.
run() {
    local log="$out/$1.log" project=$2
    shift 2
    dotnet test "artifacts/bin/$project/debug/Duskroll.$project.dll" --nologo --logger 'console;verbosity=minimal' \
        --results-directory "$out/results" --blame-hang-timeout 30m --blame-hang-dump-type none "$@" >"$log" 2>&1
    local status=$? failed passed skipped
    read -r failed passed skipped < <(sed -nE 's/.*Failed: +([0-9]+), Passed: +([0-9]+), Skipped: +([0-9]+).*/\1 \2 \3/p' "$log")
    # A run that ended early or found no tests is a failure, too.
    if [ "${failed:-0}" -eq 0 ] && { [ "$status" -ne 0 ] || [ $((${passed:-0} + ${skipped:-0})) -eq 0 ]; }; then failed=1; fi
    echo "$failed ${passed:-0}" >"$log.counts"
    [ "$failed" -gt 0 ] || return 0
    clear_told
    grep -vE '^(Test run for|A total of|VSTest|Starting test|Results File|Attachments|  /tmp|Data collector)|\[xUnit.net|^   at System\.R' "$log"
}

# Prints the progress: every second in a terminal, otherwise every minute.
tell_progress() {
    local all next=0
    all=$(jobs -p | wc -l)
    while [ -n "$(jobs -r)" ]; do
        if [ -t 2 ] || [ "$SECONDS" -ge "$next" ]; then
            next=$((SECONDS + 60))
            tell "The tests run: $((all - $(jobs -r | wc -l))) of $all parts are done after $(printf '%d:%02d' $((SECONDS / 60)) $((SECONDS % 60))) …"
        fi
        sleep 1
    done
    clear_told
}

run game Game.Tests &
run engine Engine.Tests &
run desktop Desktop.Tests --filter 'FullyQualifiedName!~ShowsSomething' &
for ((share = 1; share <= shares; share++)); do
    GALLERY_SHARE=$share/$shares run "pages-$share" Desktop.Tests --filter 'FullyQualifiedName~ShowsSomething' &
done
tell_progress
wait

cat "$out"/*.counts | awk '{ failed += $1; passed += $2 } END { print passed + 0 " passed, " failed + 0 " failed"; exit failed > 0 }'
