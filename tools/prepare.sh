# Sourced by ./play and ./check: installs missing requirements.

sdk=$(command -v dotnet >/dev/null && dotnet --list-sdks | sed -n 's/^10\..* \[\(.*\)[\/\\]sdk\]$/\1/p' | tail -1)
if [ -z "$sdk" ]; then
    echo "Duskroll needs the .NET 10 SDK, and this machine has none. It is at https://dotnet.microsoft.com/download/dotnet/10.0" >&2
    exit 1
fi
# Compiled programs look for .NET only here and in the location of the system's packages.
export DOTNET_ROOT=$sdk DOTNET_NOLOGO=1 DOTNET_CLI_TELEMETRY_OPTOUT=1

# install_packages NAME...: with Debian's tools, where they are; elsewhere nothing happens. A name may be a pattern, since some have a
# number that changes with the release. In a terminal sudo may ask for a password. Users who can't install are told what to type.
install_packages() {
    command -v apt-get >/dev/null || return 0
    local as=() packages
    if [ "$(id -u)" -ne 0 ]; then
        as=(sudo -n)
        if [ -t 0 ] && [ -t 2 ] && command -v sudo >/dev/null && ! sudo -n true 2>/dev/null; then
            as=(sudo)
            echo "Some of what Duskroll needs is missing on this machine. Your password is needed to install it." >&2
        fi
    fi
    if "${as[@]}" true 2>/dev/null; then
        "${as[@]}" apt-get update -qq >/dev/null 2>&1
        packages=$(find_packages "$@")
        echo "Installing $packages …" >&2
        # shellcheck disable=SC2086
        "${as[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends $packages >/dev/null 2>&1 && return
    fi
    tell_how_to_install "$@"
}

# Where apt has no package lists yet, it finds the names itself once they are there.
tell_how_to_install() {
    local packages command
    packages=$(find_packages "$@")
    [ -n "$packages" ] || packages="'$(make_pattern "$@")'"
    if command -v sudo >/dev/null; then
        command="sudo apt-get update && sudo apt-get install $packages"
    else
        command="su -c \"apt-get update && apt-get install $packages\""
    fi
    printf 'Some of what Duskroll needs is missing on this machine. To install it, type:\n    %s\n' "$command" >&2
}

find_packages() {
    apt-cache search --names-only "$(make_pattern "$@")" | cut -d ' ' -f 1 | sort | paste -sd ' ' -
}

# On newer systems, some package names end in t64.
make_pattern() {
    echo "^($(IFS='|'; echo "$*"))(t64)?\$"
}

# Lists installed libraries (64-bit only), fonts, certificates and the virtual display.
list_files() {
    "$ldconfig" -p | grep -v '(libc6)'
    find /etc/ssl/certs/ca-certificates.crt /usr/share/fonts /usr/local/share/fonts ~/.fonts ~/.local/share/fonts /usr/bin/xvfb-run 2>/dev/null
}

# Libraries that .NET, SDL and others load by name at run time. No package depends on them, but features fail without them.
see_to_files() {
    local files missing=()
    files=$(list_files)
    # need FILE PACKAGE...
    need() { [[ $files == *"/$1"* ]] || missing+=("${@:2}"); }
    need libicuuc.so 'libicu[0-9]+'
    need libssl.so 'libssl[0-9]+'
    need ca-certificates.crt ca-certificates
    need libX11.so.6 libx11-6
    need libXext.so.6 libxext6
    need libXcursor.so.1 libxcursor1
    need libXfixes.so.3 libxfixes3
    need libXi.so.6 libxi6
    need libXrandr.so.2 libxrandr2
    need libXss.so.1 libxss1
    need libdbus-1.so.3 libdbus-1-3
    if [ -n "${WAYLAND_DISPLAY:-}" ]; then
        need libwayland-client.so.0 libwayland-client0
        need libwayland-cursor.so.0 libwayland-cursor0
        need libwayland-egl.so.1 libwayland-egl1
        need libxkbcommon.so.0 libxkbcommon0
        # On some desktops, windows draw their own title bar.
        need libdecor-0.so.0 libdecor-0-0 libdecor-0-plugin-1-cairo
    fi
    need libGL.so.1 libgl1
    need libEGL.so.1 libegl1
    # Software rendering, for machines without a graphics card.
    need libGLX_mesa.so.0 libglx-mesa0 libgl1-mesa-dri
    need libpulse.so.0 libpulse0
    need libasound.so.2 libasound2
    need libfontconfig.so.1 libfontconfig1
    need DejaVuSans.ttf fonts-dejavu-core
    need NotoSansArabic-Regular.ttf fonts-noto-core
    need NotoSansCJK-Regular.ttc fonts-noto-cjk
    if [ -n "${opens_windows:-}" ]; then
        need xvfb-run xvfb xauth
        need libXtst.so.6 libxtst6
    fi
    [ ${#missing[@]} -gt 0 ] || return 0
    install_packages "${missing[@]}"
    files=$(list_files)
    # Required for building.
    [[ ! -x "$(command -v apt-get)" || ($files == */libicuuc.so* && $files == */libssl.so*) ]] || exit 1
}
ldconfig=$(PATH=$PATH:/sbin command -v ldconfig) && see_to_files

# Checks within seconds whether NuGet is reachable, since .NET would retry for minutes. Behind a proxy, only .NET itself can tell.
has_network() {
    local source port
    [ -z "${http_proxy:-}${HTTP_PROXY:-}${https_proxy:-}${HTTPS_PROXY:-}${all_proxy:-}${ALL_PROXY:-}" ] || return 0
    ! dotnet nuget config get http_proxy >/dev/null 2>&1 || return 0
    while read -r _ source; do
        [[ $source =~ ^(https?)://([^/:]+)(:([0-9]+))? ]] || return 0
        [ "${BASH_REMATCH[1]}" = https ] && port=443 || port=80
        port=${BASH_REMATCH[4]:-$port}
        read -r -t 5 _ < <( (exec 3<>"/dev/tcp/${BASH_REMATCH[2]}/$port") 2>/dev/null && echo "It answers") && return 0
    done < <(dotnet nuget list source --format short | grep '^E ')
    return 1
}

# Called before the first build.
see_to_building() {
    if ! mkdir -p artifacts 2>/dev/null || [ ! -w artifacts ]; then
        echo "Duskroll can't be built here: the folder $PWD can't be written to." >&2
        exit 1
    fi
    # .NET needs a writable home folder.
    [ -w ~ ] || export DOTNET_CLI_HOME=$PWD/artifacts
    # Builds offline if all packages are cached; otherwise fails at once.
    has_network || export RestoreSources=$PWD/tools
}

# tell_missing_network LOG: explains a build that failed for lack of a network connection. The ahead-of-time compiler is optional.
tell_missing_network() {
    grep -E " error NU1301${RestoreSources:+| error NU110}" "$1" | grep -qvi crossgen || return 1
    echo "What Duskroll is built with has to be fetched once, and there is no network." >&2
}

# with_display COMMAND...: runs a command on a virtual display, so that no windows open on the user's own.
with_display() {
    [ "$(uname)" = Linux ] || { "$@"; return; }
    if command -v xvfb-run >/dev/null; then
        env -u WAYLAND_DISPLAY LIBGL_ALWAYS_SOFTWARE=1 xvfb-run -a -s "-screen 0 1920x1080x24" "$@"
        return
    fi
    [ -n "${DISPLAY:-}${WAYLAND_DISPLAY:-}" ] || echo "There is no display, not even a virtual one: tests that need a window are skipped." >&2
    "$@"
}
