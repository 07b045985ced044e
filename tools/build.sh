# Used by ./play, ./test and the tools: installs what is missing and builds a target.

# Debian packages that are not there yet are installed, or named where that isn't allowed.
install_packages() {
    local missing
    missing=$(while read -r package; do
        dpkg-query -W -f '${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || echo "$package"
    done < tools/packages.txt)
    [ -n "$missing" ] || return 0
    local apt="apt-get"
    if [ "$(id -u)" != 0 ]; then apt="sudo -n apt-get"; fi
    # shellcheck disable=SC2086
    if ! { $apt update && DEBIAN_FRONTEND=noninteractive $apt install -y --no-install-recommends $missing; } >&2; then
        echo "Please install these Debian packages:" $missing >&2
        exit 1
    fi
}

# build FOLDER TARGET [cmake options]
build() {
    local folder=$1 target=$2
    shift 2
    [ -f "$folder/build.ninja" ] || cmake -S . -B "$folder" -G Ninja "$@" > /dev/null || exit 1
    if [ -t 2 ] && [ ! -e "$folder/$target" ]; then  # takes minutes: a terminal shows how far it is
        ninja -C "$folder" "$target" >&2 || exit 1
        return
    fi
    local log
    log=$(ninja -C "$folder" "$target" 2>&1) || { echo "$log" | grep -v '^ninja: Entering' >&2; exit 1; }
}
