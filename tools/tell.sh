# Progress output for long-running scripts, which source this file.

# In a terminal, each line replaces the previous one.
tell() {
    if [ -t 2 ]; then printf '\r\e[K%s' "$1" >&2; else echo "$1" >&2; fi
}

# Clears the progress line before permanent output.
clear_told() {
    if [ -t 2 ]; then printf '\r\e[K' >&2; fi
}
