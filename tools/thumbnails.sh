#!/usr/bin/env bash
# Renders the tanks' thumbnails (content/pictures/tanks) from their designs. Needs ImageMagick.
set -euo pipefail
cd "$(dirname "$0")/.."
out=$(mktemp -d)
trap 'rm -rf "$out"' EXIT
names=(content/data/models/*.json)
dotnet run --project tests/Gallery -- --film photos/tanks "$out" --every 1 --for $((2 * ${#names[@]})) --quality 3
for i in "${!names[@]}"; do
    black=$(printf '%s/%03d.0.png' "$out" $((2 * i + 1)))
    white=$(printf '%s/%03d.0.png' "$out" $((2 * i + 2)))
    name=$(basename "${names[i]}" .json)
    convert "$black" "$white" -alpha off -compose Difference -composite -colorspace Gray -negate "$out/alpha.png"
    convert "$black" -alpha off "$out/alpha.png" -compose DivideSrc -composite "$out/colour.png"
    convert "$out/colour.png" "$out/alpha.png" -alpha off -compose CopyOpacity -composite -gravity center -crop 1260x570+0+0 +repage \
        -resize 630x285 -define webp:alpha-quality=90 -quality 88 "content/pictures/tanks/$name.webp"
done
