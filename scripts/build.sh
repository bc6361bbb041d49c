# Shared by ./play and ./test: installs what is missing and builds into a folder.
# Source this from the project's root.

# tell TEXT: how far something has come, in one line that moves. A log gets its last word alone.
tell() { [ ! -t 1 ] || printf '\r%s\e[K' "$1"; }

# install_missing [PACKAGE ...]: these, or all that the game needs.
install_missing() {
    local wanted=$* missing
    # Elsewhere packages have other names. What is missing there, the build tells.
    command -v apt-get >/dev/null || return 0
    [ -n "$wanted" ] || wanted=$(grep -v '^#' scripts/packages.txt)
    # A package that was never heard of prints nothing: it is missing too.
    missing=$(comm -23 <(tr ' ' '\n' <<<"$wanted" | sort) \
        <(dpkg-query -W -f '${db:Status-Status} ${Package}\n' $wanted 2>/dev/null | sed -n 's/^installed //p' | sort -u))
    [ -z "$missing" ] && return
    local root=()
    [ "$(id -u)" = 0 ] || root=(sudo)
    echo "Installing:" $missing
    # Who gave root a password when Debian was installed has no sudo, or may not use it.
    if ! "${root[@]}" apt-get update -qq; then
        echo "Let root install them, and start again: apt-get install --no-install-recommends" $missing
        exit 1
    fi
    "${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends \
        -o APT::Status-Fd=1 $missing | while IFS=: read -r kind _ percent _; do
        case $kind in
            dlstatus) tell "Packages: ${percent%.*} % fetched" ;;
            pmstatus) tell "Packages: ${percent%.*} % installed" ;;
        esac
    done
    tell ""
}

# build FOLDER TARGET [cmake options]. The compiler's cache serves every checkout on the
# machine: paths are kept out of it.
build() (
    folder=$1 target=$2
    shift 2
    # Whoever starts the game while the tests are being built waits: two at once would spoil each other's work.
    mkdir -p "$folder"
    exec {turn}>"$folder/turn"
    flock -n "$turn" || { tell "Waiting for another build …" && flock "$turn"; }
    export CCACHE_BASEDIR=$PWD CCACHE_NOHASHDIR=1 CCACHE_MAXSIZE=${CCACHE_MAXSIZE:-5G}
    # The compiler tells which headers it has read: so nothing is read twice, least of all the 65 MB that sources share.
    export CCACHE_DEPEND=1 CCACHE_INODECACHE=1 CCACHE_SLOPPINESS=pch_defines,time_macros
    # Afterwards ninja sees by itself when files come and go, and when a list changes.
    if [ ! -f "$folder/build.ninja" ] || { [ $# -gt 0 ] && [ "$*" != "$(cat "$folder/options" 2>/dev/null)" ]; }; then
        tell "Looking around …"
        cmake -S . -B "$folder" -G Ninja -DCMAKE_CXX_COMPILER_LAUNCHER=ccache "$@" >"$folder.log" 2>&1 || { cat "$folder.log"; exit 1; }
        rm -f "$folder.log"
        echo "$*" >"$folder/options"
    fi
    # After an upgrade of the system a library may have another name, and yet be older than what was built with it.
    [[ $(ldd "$folder"/{scenes/castles,service/castles-service} 2>/dev/null) != *"not found"* ]] ||
        ninja -C "$folder" -t clean >/dev/null
    NINJA_STATUS="[%p] " cmake --build "$folder" --target "$target" -- ${NINJA_FLAGS:-} 2>&1 | show_progress
)

# Passes on what a compiler has to say. Steps that went well are only counted.
show_progress() {
    local line
    while IFS= read -r line; do
        case $line in
            "["*"%] "*) line=${line%%]*} && tell "Building: ${line#[}" ;;
            "ninja: no work to do." | "-- "* | "") ;;
            *) tell ""; echo "$line" ;;
        esac
    done
    tell ""
}
