#!/usr/bin/env bash
# packed_resources.sh BUILD ROAD: plays a road with the loose resources and with packed ones. All pictures must be the same.
set -euo pipefail
build=$1 road=$2
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT

"$build/tools/pack_assets/pack_assets" "$build/resources" "$folder/resources"
cp "$build/driver" "$folder"  # it takes the resources beside it
"$build/driver" "$road" "$folder/loose"
"$folder/driver" "$road" "$folder/packed"

pictures=("$folder"/loose/*.png)
[ -e "${pictures[0]}" ]
for picture in "${pictures[@]}"; do cmp "$picture" "$folder/packed/$(basename "$picture")"; done
