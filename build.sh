# Functions for ./play, ./check and tools/arm, which source this file: install missing packages, and build.
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")"

# install_packages [packages besides those of packages.txt]
install_packages() {
    local missing=() name
    for name in $(grep -v '^#' packages.txt) "$@"; do
        dpkg-query -W -f '${Status}\n' "$name" 2>/dev/null | grep -q '^install ok installed$' || missing+=("$name")
    done
    [ ${#missing[@]} -eq 0 ] && return
    local root=()
    [ "$(id -u)" -eq 0 ] || root=(sudo)
    echo "Installing: ${missing[*]}"
    "${root[@]}" apt-get update -qq
    DEBIAN_FRONTEND=noninteractive "${root[@]}" apt-get install -y -qq --no-install-recommends "${missing[@]}" >/dev/null
}

# build PRESET [targets]
build() {
    local preset=$1 folder=build/$1
    shift
    mkdir -p build
    [ -f "$folder/build.ninja" ] || cmake --preset "$preset" >"$folder.log" 2>&1 || { cat "$folder.log"; return 1; }
    # JOBS is set where others use the machine too, so also start no new jobs while it is busy.
    ninja -C "$folder" ${JOBS:+-j "$JOBS" -l "$(nproc)"} "$@"
}
