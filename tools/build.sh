# Read by play, test and .ci/run, which stand in the root of the project.

# install ["PACKAGE WHAT-FOR"...]: whatever of packages.txt, and of those named here, is missing on a Debian machine.
install() {
    command -v dpkg-query >/dev/null || return 0 # elsewhere CMake names what it doesn't find
    local installed missing="" name use
    installed=" $(dpkg-query -W -f '${Package}=${db:Status-Status} ' 2>/dev/null)"
    while read -r name use; do
        case "$name" in '' | '#'*) continue ;; esac
        case "$installed" in *" $name=installed "*) continue ;; esac
        [ -n "$missing" ] || echo "Missing on this machine, to be installed now:" >&2
        missing+=" $name"
        printf '  %-24s %s\n' "$name" "$use" >&2
    done < <(cat tools/packages.txt && printf '%s\n' "$@")
    [ -n "$missing" ] || return 0

    local root=()
    if [ "$(id -u)" != 0 ]; then
        command -v sudo >/dev/null || { echo "Without sudo only root can do so: apt-get install$missing" >&2; return 1; }
        root=(sudo)
    fi
    "${root[@]}" apt-get update -qq </dev/null &&
        "${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends $missing </dev/null
}

test_packages=("libgtest-dev tests" "libbenchmark-dev benchmarks")

# plan FOLDER [CMAKE-ARGUMENT...]
plan() { cmake --log-level=NOTICE -S . -B "$1" -G Ninja "${@:2}"; }

# build FOLDER TARGET [CMAKE-ARGUMENT...]: plans the build unless its plan has the target, then builds what changed.
build() {
    local folder=$1 target=$2
    shift 2
    # A plan holds for its own place: after a move it finds nothing, and in a copy it would build the original. Only then
    # a fresh one is made, since all that is compiled goes with the old one.
    grep -qsxF "CMAKE_HOME_DIRECTORY:INTERNAL=$PWD" "$folder/CMakeCache.txt" || plan "$folder" --fresh "$@" || return
    ninja -C "$folder" -t query "$target" >/dev/null 2>&1 || plan "$folder" "$@" || return
    cmake --build "$folder" --target "$target"
}

# run_tests FOLDER [CTEST-ARGUMENT...]: with a folder of their own for what they write, so that two runs never meet.
run_tests() {
    local written result=0
    written=$(mktemp -d)
    TEST_TMPDIR=$written/ ctest --test-dir "$1" -j "$(nproc)" --output-on-failure "${@:2}" || result=$?
    rm -rf "$written"
    return $result
}
