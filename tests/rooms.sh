#!/usr/bin/env bash
# A room of src/ includes headers of itself and of rooms before it, never of later ones.
set -eu
cd "$(dirname "$(readlink -f "$0")")/../src"

earlier=
wrong=0
for room in engine core config shell net player battle services account start ui; do
    earlier+="${earlier:+|}$room"
    if grep -rnE '^ *#include "' "$room" | grep -vE "#include \"($earlier)/"; then wrong=1; fi
done
exit $wrong
