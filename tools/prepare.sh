# Sourced by the two commands: makes sure that what they need is on this machine.

if ! command -v dotnet >/dev/null || ! dotnet --list-sdks | grep -q '^10\.'; then
    echo "Duskroll needs the .NET 10 SDK, and this machine has none." >&2
    exit 1
fi
export DOTNET_NOLOGO=1 DOTNET_CLI_TELEMETRY_OPTOUT=1

# install_missing PACKAGE...: Debian packages, when this machine has them and lets us. Elsewhere nothing happens.
install_missing() {
    command -v dpkg >/dev/null && command -v apt-get >/dev/null || return 0
    local missing=()
    for package in "$@"; do
        dpkg -s "$package" >/dev/null 2>&1 || missing+=("$package")
    done
    [ ${#missing[@]} -eq 0 ] && return 0
    echo "Installing ${missing[*]} …" >&2
    local sudo=()
    [ "$(id -u)" -eq 0 ] || sudo=(sudo -n)
    { "${sudo[@]}" apt-get update -qq; "${sudo[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}"; } >/dev/null 2>&1 \
        || echo "Could not install ${missing[*]}; going on without." >&2
}

# OpenGL, drawn by the processor where there is no graphics card, and letters of all scripts.
install_missing libgl1 libgl1-mesa-dri libglx-mesa0 libegl1 libfontconfig1 fonts-dejavu-core fonts-noto-core fonts-noto-cjk

# with_display COMMAND...: under a virtual display, so that no windows open on the one that somebody works at.
with_display() {
    [ "$(uname)" = Linux ] || { "$@"; return; }
    command -v xvfb-run >/dev/null || install_missing xvfb xauth
    if command -v xvfb-run >/dev/null; then
        env -u WAYLAND_DISPLAY LIBGL_ALWAYS_SOFTWARE=1 xvfb-run -a -s "-screen 0 1920x1080x24" "$@"
        return
    fi
    [ -n "${DISPLAY:-}${WAYLAND_DISPLAY:-}" ] || echo "There is no display, not even a virtual one: tests that need a window are skipped." >&2
    "$@"
}
