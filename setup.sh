#!/usr/bin/env bash
# Installs what the other commands need and this machine lacks: setup.sh PROGRAM=PACKAGE | PATH=PACKAGE ...
set -euo pipefail
missing=()
for need in "$@"; do
  what=${need%%=*} package=${need#*=}
  if [[ $what == /* ]]; then [ -e "$what" ]; else command -v "$what" >/dev/null; fi || missing+=("$package")
done
[ ${#missing[@]} -gt 0 ] || exit 0
echo "Installing: ${missing[*]}"
sudo=$([ "$(id -u)" = 0 ] || echo sudo)
export DEBIAN_FRONTEND=noninteractive
$sudo apt-get update -qq
$sudo apt-get install -y -qq --no-install-recommends "${missing[@]}" >/dev/null
