# Sourced by ./run and ./test: installs the Debian packages that are missing.
packages=(
    g++ cmake ninja-build ccache
    python3 castxml
    qtbase5-dev qttools5-dev-tools libqt5svg5-dev libqrencode-dev libzxing-dev
    fonts-inter fonts-dejavu-core fonts-droid-fallback
)

missing=()
for package in "${packages[@]}"; do
    dpkg-query -W -f='${Status}' "$package" 2>/dev/null | grep -q 'install ok installed' || missing+=("$package")
done
if [ ${#missing[@]} -gt 0 ]; then
    echo "Installing: ${missing[*]}"
    as_root=()
    [ "$(id -u)" -eq 0 ] || as_root=(sudo)
    "${as_root[@]}" apt-get update -qq
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}" >/dev/null
fi

# Checkouts in different folders share what was compiled.
export CCACHE_BASEDIR=$PWD CCACHE_NOHASHDIR=1
