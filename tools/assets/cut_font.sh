#!/bin/sh
# Cuts a Chinese font to what the game writes: the GB2312 set, Latin with accents, punctuation, arrows and signs.
#
#   cut_font.sh FONT OUTPUT
#
# The font's licence keeps its name for the whole font, so of the name records the cut one carries only the copyright
# and the licence.
set -eu
letters=$(mktemp)
trap 'rm -f "$letters"' EXIT

signs='0020-007e 00a0-017f 2000-206f 20a0-20bf 2100-22ff 2460-24ff 25a0-266f 2713-2718 2764 3000-303f ff00-ffef'
printf '%s\n' $signs >"$letters"
# Every place of GB2312 on a line of its own; iconv skips those that hold no character.
LC_ALL=C awk 'BEGIN { for (high = 161; high <= 247; high++) for (low = 161; low <= 254; low++) printf "%c%c\n", high, low }' |
    { iconv -c -f GB2312 -t UTF-16BE || true; } | od -An -v -w2 -t x2 --endian=big | grep -v 000a >>"$letters"
[ "$(wc -l <"$letters")" -gt 7000 ] || { echo "iconv does not know GB2312" >&2; exit 1; }

hb-subset --unicodes-file="$letters" --name-IDs=0,13,14 --output-file="$2" "$1"
