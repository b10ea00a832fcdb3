#!/usr/bin/env bash
# Builds the library and the host, makes a drawing and says where it is. Options go to CMake.
set -euo pipefail
cd "$(dirname "$0")"
./setup.sh g++=g++ cmake=cmake ninja=ninja-build /usr/include/zlib.h=zlib1g-dev /usr/include/expat.h=libexpat1-dev
cmake -S . -B build/release -G Ninja -DCMAKE_BUILD_TYPE=Release -DKOV_TESTS=OFF "$@" >/dev/null
cmake --build build/release --target drawing
mkdir -p out
build/release/examples/drawing out/drawing.svg
