# Sourced by every script that calls dotnet: makes sure that the machine has what it needs.

export DOTNET_NOLOGO=1 DOTNET_CLI_TELEMETRY_OPTOUT=1

if ! command -v dotnet >/dev/null; then
    echo "Install the .NET 10 SDK, then try again." >&2
    exit 1
fi

# What drawing needs: OpenGL with a software fallback, fontconfig, and a font with Japanese glyphs.
drawing_packages=(libgl1 libegl1 libgl1-mesa-dri libglx-mesa0 libegl-mesa0 libfontconfig1 fonts-noto-cjk)
# What a window needs under X11, and under Wayland.
window_packages=(libx11-6 libxext6 libxcursor1 libxi6 libxrandr2 libxfixes3 libxss1 libxtst6
    libwayland-cursor0 libwayland-egl1 libxkbcommon0)

# Installs those of the given Debian packages that are missing. Other systems are left alone.
need_packages() {
    command -v dpkg-query >/dev/null || return 0

    local package states missing=() as_root=()
    states=$(dpkg-query -W -f='<${Package} ${db:Status-Status}>' "$@" 2>/dev/null) || true
    for package in "$@"; do
        [[ $states == *"<$package installed>"* ]] || missing+=("$package")
    done
    [ ${#missing[@]} -gt 0 ] || return 0

    if [ "$(id -u)" -ne 0 ]; then
        if command -v sudo >/dev/null && { sudo -n true 2>/dev/null || { [ -t 0 ] && sudo -v; }; }; then
            as_root=(sudo)
        else
            echo "Ask an administrator to run: apt-get install ${missing[*]}" >&2
            exit 1
        fi
    fi

    echo "Installing ${missing[*]} ..."
    "${as_root[@]}" apt-get update -qq || true
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}" >/dev/null
}

# Without this font emoji in the chat are empty boxes, which keeps nobody from going on.
want_emoji() {
    (need_packages fonts-noto-color-emoji) || true
}

# GNOME's Wayland leaves title bars to the programs, and a plugin of libdecor draws ours. One is enough.
want_title_bar() {
    compgen -G '/usr/lib/*/libdecor/plugins-1/*.so' >/dev/null || (need_packages libdecor-0-plugin-1-cairo) || true
}

# Builds a project or the solution, and prints only what went wrong.
build() {
    echo "Building $1 ..."
    local output
    output=$(dotnet build "$1" -c Release -v quiet -tl:off 2>&1) && return 0

    # The build tool repeats each error in its summary.
    awk '!seen[$0]++' <<<"$output" >&2
    exit 1
}

# Lets glibc ask for huge pages. A software rasteriser keeps all textures in the heap, and touching them for the first time,
# four kilobytes at a go, takes a good part of loading a character. It can only be set before a program starts.
use_huge_pages() {
    export GLIBC_TUNABLES=glibc.malloc.hugetlb=1${GLIBC_TUNABLES:+:$GLIBC_TUNABLES}
}

# The path of a built program, by its project's name.
program() {
    echo "artifacts/bin/$1/release/$1.dll"
}

# Packs the starter content into artifacts/content, unless it is up to date. The builder must have been built.
pack_content() {
    dotnet "$(program Kelvo.Content)" content/art artifacts/content
}

# Builds the program and packs the content. The build tools take seconds to find that they have nothing to do, so they are
# asked only when a source is newer than the start of the last build. A folder's time tells of files that came or went.
build_program() {
    local stamp=artifacts/built
    local sources=(app content core desktop engine local-services proto service-client Directory.* global.json .editorconfig)
    if [[ -f $stamp && -f $(program Kelvo) && -f artifacts/content/stamp ]]; then
        [ -n "$(find "${sources[@]}" -newer $stamp -print -quit)" ] || return 0
    fi

    mkdir -p artifacts
    rm -f $stamp
    touch $stamp.$$
    # The content builder is built on the program, so this builds both.
    if (build content/Kelvo.Content.csproj) && pack_content; then
        mv $stamp.$$ $stamp
    else
        rm $stamp.$$
        exit 1
    fi
}
