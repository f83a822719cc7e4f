# Sourced by what keeps somebody waiting: says how far it is.

# Where somebody watches, a line takes the place of the one before.
tell() {
    if [ -t 2 ]; then printf '\r\e[K%s' "$1" >&2; else echo "$1" >&2; fi
}

# Makes room for what stays.
clear_told() {
    if [ -t 2 ]; then printf '\r\e[K' >&2; fi
}
