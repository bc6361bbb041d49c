# Shared by ./play and ./test: installs what is missing and builds into a folder.
# Source this from the project's root.

install_missing() {
    local wanted missing
    wanted=$(grep -v '^#' scripts/packages.txt)
    # A package that was never heard of prints nothing: it is missing too.
    missing=$(comm -23 <(sort <<<"$wanted") \
        <(dpkg-query -W -f '${db:Status-Status} ${Package}\n' $wanted 2>/dev/null | sed -n 's/^installed //p' | sort -u))
    [ -z "$missing" ] && return
    local root=()
    [ "$(id -u)" = 0 ] || root=(sudo)
    echo "Installing:" $missing
    "${root[@]}" apt-get update -qq
    "${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends $missing >/dev/null
}

# build FOLDER TARGET [cmake options]. The compiler's cache serves every checkout on the
# machine: paths are kept out of it.
build() {
    local folder=$1 target=$2
    shift 2
    export CCACHE_BASEDIR=$PWD CCACHE_NOHASHDIR=1 CCACHE_MAXSIZE=${CCACHE_MAXSIZE:-5G}
    cmake -S . -B "$folder" -G Ninja -DCMAKE_CXX_COMPILER_LAUNCHER=ccache "$@" >"$folder.log" 2>&1 || { cat "$folder.log"; return 1; }
    rm -f "$folder.log"
    cmake --build "$folder" --target "$target" -- ${NINJA_FLAGS:-}
}
