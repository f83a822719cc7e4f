# Sourced by the two commands: makes sure that what they need is on this machine.

if ! command -v dotnet >/dev/null || ! dotnet --list-sdks | grep -q '^10\.'; then
    echo "Duskroll needs the .NET 10 SDK, and this machine has none." >&2
    exit 1
fi
export DOTNET_NOLOGO=1 DOTNET_CLI_TELEMETRY_OPTOUT=1

# install_missing PACKAGE...: Debian packages, when this machine can install them.
install_missing() {
    local missing=()
    for package in "$@"; do
        dpkg -s "$package" >/dev/null 2>&1 || missing+=("$package")
    done
    [ ${#missing[@]} -eq 0 ] && return 0
    local sudo=""
    [ "$(id -u)" -eq 0 ] || sudo="sudo -n"
    { $sudo apt-get update -qq && DEBIAN_FRONTEND=noninteractive $sudo apt-get install -y -qq --no-install-recommends "${missing[@]}"; } >/dev/null 2>&1 \
        || echo "Could not install ${missing[*]}; going on without." >&2
}

if command -v dpkg >/dev/null && command -v apt-get >/dev/null; then
    install_missing libgl1 libgl1-mesa-dri libglx-mesa0 libegl1 libfontconfig1 bc \
        fonts-dejavu-core fonts-noto-core fonts-noto-cjk
fi

# with_display COMMAND...: under the display that is there, else under a virtual one.
with_display() {
    if [ -n "${DISPLAY:-}${WAYLAND_DISPLAY:-}" ]; then
        "$@"
        return
    fi
    command -v xvfb-run >/dev/null || install_missing xvfb xauth
    if command -v xvfb-run >/dev/null; then
        xvfb-run -a -s "-screen 0 1920x1080x24" "$@"
    else
        echo "No display, and no virtual one to be had: tests that need a window are skipped." >&2
        "$@"
    fi
}
