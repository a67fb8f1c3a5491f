# Sourced by ./play, ./test, ./bench and ./release: system packages that drawing, message boxes and sound need on Debian and Ubuntu.
# Installs what is missing where it may, else names it in one line. Nothing to do elsewhere.
export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1

kestrava_need() {
    missing=
    for package in "$@"; do
        dpkg -s "$package" >/dev/null 2>&1 || missing="$missing $package"
    done
    [ -z "$missing" ] && return 0
    if [ "$(id -u)" = 0 ]; then sudo=; elif sudo -n true 2>/dev/null; then sudo=sudo; else
        echo "Missing system packages; install them with: sudo apt-get install$missing"
        return 0
    fi
    echo "Installing$missing"
    log=$(mktemp)
    { $sudo apt-get update -qq && DEBIAN_FRONTEND=noninteractive $sudo apt-get install -y -qq --no-install-recommends $missing; } >"$log" 2>&1 &&
        rm -f "$log" || echo "Could not install$missing; see $log"
}

if ! command -v dotnet >/dev/null 2>&1; then
    echo "The .NET 10 SDK is missing: https://dotnet.microsoft.com/download"
    exit 1
fi
if command -v dpkg >/dev/null 2>&1 && [ "$(uname -s)" = Linux ]; then
    kestrava_need libegl1 libgl1 libgl1-mesa-dri libfontconfig1 libxrandr2 libpulse0 fonts-noto-core fonts-noto-cjk $KESTRAVA_ALSO
fi
