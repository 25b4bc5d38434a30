#!/usr/bin/env bash
# Installs what was built, moves it, and builds and runs a client against what arrived.
#   test.sh BUILD SCRATCH
set -euo pipefail
rm -rf "$2"
cmake --install "$1" --prefix "$2/first" >/dev/null
mv "$2/first" "$2/moved"
cmake -S "$(dirname "$0")" -B "$2/client" -G Ninja -DCMAKE_PREFIX_PATH="$2/moved"
cmake --build "$2/client"
"$2/client/client"
