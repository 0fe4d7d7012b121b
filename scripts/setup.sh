# Shared by ./run and ./test: makes sure that the machine has what the game needs. Sourced, not run.

# Native libraries for the window, software drawing and sound. The key is a file that proves the package is there.
declare -A native_packages=(
    [libGL.so.1]=libgl1
    [libGLX_mesa.so.0]=libglx-mesa0
    [libX11.so.6]=libx11-6
    [libXrandr.so.2]=libxrandr2
    [libXinerama.so.1]=libxinerama1
    [libXcursor.so.1]=libxcursor1
    [libXi.so.6]=libxi6
    [libasound.so.2]=libasound2
    [libssl.so.3]=libssl3
)

install_missing() {
    [ "$(uname -s)" = Linux ] || return 0
    local missing=() known library
    known=$(/sbin/ldconfig -p 2>/dev/null || true)
    for library in "${!native_packages[@]}"; do
        [[ $known == *"$library"* ]] || missing+=("${native_packages[$library]}")
    done
    compgen -G '/usr/lib/*/dri/swrast_dri.so' >/dev/null || [ -n "${DISPLAY:-}${WAYLAND_DISPLAY:-}" ] || missing+=(libgl1-mesa-dri)
    [ -n "${DISPLAY:-}${WAYLAND_DISPLAY:-}" ] || command -v Xvfb >/dev/null || missing+=(xvfb)
    [ ${#missing[@]} -gt 0 ] || return 0

    local line="apt-get install -y --no-install-recommends ${missing[*]}"
    if ! command -v apt-get >/dev/null; then
        echo "Missing libraries: ${missing[*]} (Debian's names). Install them with this system's package manager." >&2
        return 1
    elif [ "$(id -u)" -ne 0 ]; then
        echo "Some libraries are missing. Run this once, then start again:" >&2
        echo "    sudo apt-get update && sudo $line" >&2
        return 1
    fi
    echo "Installing ${missing[*]} …" >&2
    local log
    log=$(mktemp)
    if ! { apt-get update -qq && DEBIAN_FRONTEND=noninteractive $line; } >"$log" 2>&1; then
        cat "$log" >&2
        rm -f "$log"
        echo "The installation failed; its output is above." >&2
        return 1
    fi
    rm -f "$log"
}

# Gives programs a virtual screen where there is no real one. Ends with the calling script.
ensure_screen() {
    [ "$(uname -s)" = Linux ] && [ -z "${DISPLAY:-}${WAYLAND_DISPLAY:-}" ] || return 0
    local number
    number=$(mktemp)
    Xvfb -displayfd 3 -screen 0 2560x1440x24 -noreset -nolisten tcp 3>"$number" >/dev/null 2>&1 &
    screen_process=$!
    trap 'kill "$screen_process" 2>/dev/null || true' EXIT
    for _ in $(seq 100); do
        [ -s "$number" ] && break
        sleep 0.05
    done
    if [ ! -s "$number" ]; then
        echo "The virtual screen (Xvfb) did not start." >&2
        return 1
    fi
    DISPLAY=":$(tr -d '[:space:]' <"$number")"
    export DISPLAY
    rm -f "$number"
}
