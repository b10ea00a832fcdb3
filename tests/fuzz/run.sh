#!/usr/bin/env bash
# Runs each fuzz target for a while: run.sh [SECONDS]. A failure leaves its input in build/fuzz.
set -euo pipefail
cd "$(dirname "$0")/../.."
./setup.sh clang++=clang /usr/share/doc/libclang-rt-dev=libclang-rt-dev cmake=cmake ninja=ninja-build \
  /usr/include/zlib.h=zlib1g-dev /usr/include/expat.h=libexpat1-dev
build=build/fuzz
cmake -S . -B $build -G Ninja -DCMAKE_CXX_COMPILER=clang++ -DKOV_FUZZ=ON -DKOV_SANITIZE=ON -DKOV_TESTS=OFF >/dev/null
for source in tests/fuzz/*.cpp; do
  name=$(basename "$source" .cpp)
  cmake --build $build --target "fuzz_$name"
  mkdir -p "$build/$name"
  options=(-max_total_time="${1:-60}" -timeout=5 -rss_limit_mb=1024 -artifact_prefix="$build/")
  [ -z "${CI:-}" ] || options+=(-seed=1) # so that what failed once fails again
  # What chance finds in whole drawings must not hold up a change that has nothing to do with it.
  [ -z "${CI:-}" ] || [ "$name" != Drawings ] || options+=(-runs=0)
  [ ! -f "tests/fuzz/$name.dict" ] || options+=(-dict="tests/fuzz/$name.dict")
  "$build/tests/fuzz/fuzz_$name" "${options[@]}" "$build/$name" "tests/fuzz/$name"
done
