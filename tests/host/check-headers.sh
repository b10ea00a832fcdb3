#!/usr/bin/env bash
# Compiles headers one by one under g++ and clang++, each before any other and with its forwarders, which nothing else
# instantiates until a class is bound. Without arguments, all of host/interfaces. Prints nothing when all is well.
set -uo pipefail
cd "$(dirname "$0")/../.."
[ $# -gt 0 ] || set -- host/interfaces/*.h

check()
{
    local source compiler
    source="#include \"$(basename "$1")\"
#include \"KOVMath2D.h\"
#include \"KOVMath3D.h\"
#include \"KOVUnicodeString.h\"
$(sed -nE 's/^(template .* )?class TIE(\w+) : .*/template class TIE\2<\2>;/p' "$1")"
    for compiler in g++ clang++; do
        $compiler -std=c++20 -fsyntax-only -Wall -Wextra -Wpedantic -Wshadow -Woverloaded-virtual -Werror \
            $(find host -name '*.h' -printf '-I%h\n' | sort -u) -x c++ - <<<"$source" || { echo "$1: $compiler"; exit 1; }
    done
}
export -f check
printf '%s\0' "$@" | xargs -0 -P 4 -I{} bash -c 'check {}'
