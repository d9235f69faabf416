#!/usr/bin/env bash
# A room of src/ includes headers of itself and of rooms before it, never of later ones. The player's records and rules
# need no more than the tables; the server needs them and the protocol; the builders of tables and art need neither.
set -eu
cd "$(dirname "$(readlink -f "$0")")/.."

wrong=0
# only PATTERN FOLDER...: a header from another folder must begin with the pattern.
only() {
    if grep -rnE '^ *#include "[^"]*/' "${@:2}" | grep -vE "#include \"($1)"; then wrong=1; fi
}

earlier=
for room in engine core config shell net player battle services account start ui; do
    earlier+="${earlier:+|}$room/"
    only "$earlier" "src/$room"
done

tables='engine/|core/|config/'
records="$tables|player/(records|rules)/"
only "$records" src/player/records src/player/rules
only "$records|net/(cmd_code|err_code|envelopes)|server/" server
only "$tables" tools/tables
only 'engine/(split|files/read_whole)' tools/assets
exit $wrong
