#!/usr/bin/env bash
# Builds everything with AddressSanitizer and UndefinedBehaviorSanitizer, runs all tests and counts them.
# Options go to CMake.
set -uo pipefail
cd "$(dirname "$0")"
./setup.sh g++=g++ cmake=cmake ninja=ninja-build /usr/include/zlib.h=zlib1g-dev /usr/include/expat.h=libexpat1-dev \
  /usr/include/gtest/gtest.h=libgtest-dev || exit 1
build=build/test
cmake -S . -B $build -G Ninja -DCMAKE_BUILD_TYPE=Debug -DKOV_SANITIZE=ON "$@" >/dev/null && cmake --build $build || exit 1

rm -rf $build/results
ctest --test-dir $build --output-on-failure -j "$(nproc)"
result=$?

# A program that died wrote no results: it counts as one failure.
read -r tests failed < <(cat $build/results/*.xml 2>/dev/null |
  awk -F'"' '/<testsuites /{tests += $2; failed += $4 + $8} END {print tests + 0, failed + 0}')
[ $result = 0 ] || [ "$failed" -gt 0 ] || failed=1
echo "$((tests - failed)) passed, $failed failed"
exit $result
