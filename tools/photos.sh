#!/usr/bin/env bash
# Takes the pictures that show tanks and maps again, from the gallery's photos pages: all, or those named, as in
# tools/photos.sh tanks convoy harvest-ridge. Needs ImageMagick and a screen.
set -euo pipefail
cd "$(dirname "$0")/.."
out=$(mktemp -d)
trap 'rm -rf "$out"' EXIT
dotnet build tests/Gallery -v quiet -nologo
wanted=$*

is_wanted() { [[ -z $wanted || " $wanted " == *" $1 "* ]]; }

gallery() { dotnet artifacts/bin/Gallery/debug/Duskroll.Gallery.dll "$@" --quality 3; }

# FOLDER SIZE SAVED-SIZE NAME...
take() {
    local name
    for name in "${@:4}"; do
        is_wanted "$name" || continue
        gallery --shot "photos/$name" "$out/photo.png" --size "$2"
        convert "$out/photo.png" -alpha off -resize "$3" -quality 84 "content/pictures/$1/$name.jpg"
    done
}

# The difference between a picture in front of black and one in front of white is the transparency.
# BLACK WHITE FILE OPTION...
cut_out() {
    convert "$1" "$2" -alpha off -compose Difference -composite -colorspace Gray -negate "$out/alpha.png"
    convert "$1" -alpha off "$out/alpha.png" -compose DivideSrc -composite "$out/colour.png"
    convert "$out/colour.png" "$out/alpha.png" -alpha off -compose CopyOpacity -composite "${@:4}" "$3"
}

side=(-gravity center -crop 1260x570+0+0 +repage)
small=(-resize 630x285 -define webp:alpha-quality=90 -quality 88)
if is_wanted tanks; then
    names=(content/data/models/*.json)
    gallery --film photos/tanks "$out" --every 1 --for $((2 * ${#names[@]}))
    for i in "${!names[@]}"; do
        name=$(basename "${names[i]}" .json)
        # Its dark grey would hardly stand out in lists.
        light=()
        [ "$name" = monolith ] && light=(-channel RGB -level 0,65% +channel)
        cut_out "$(printf '%s/%03d.0.png' "$out" $((2 * i + 1)))" "$(printf '%s/%03d.0.png' "$out" $((2 * i + 2)))" \
            "content/pictures/tanks/$name.webp" "${side[@]}" "${light[@]}" "${small[@]}"
    done
fi
if is_wanted tank-parts; then
    gallery --film photos/tank-parts "$out" --every 1 --for 4
    cut_out "$out/001.0.png" "$out/002.0.png" "$out/hull.png" "${side[@]}"
    cut_out "$out/003.0.png" "$out/004.0.png" "$out/whole.png" "${side[@]}"
    # The turret's front divides it from the gun.
    while read -r part others; do
        convert "$out/whole.png" \( +clone -alpha extract -fill black -draw "polygon $others" \) -alpha off -compose CopyOpacity \
            -composite "$out/$part.png"
    done <<< $'turret 623,0 1260,0 1260,570 822,570\ngun 0,0 623,0 822,570 0,570'
    for sold in hull turret gun; do
        layers=()
        for part in hull turret gun; do
            layers+=(\( "$out/$part.png" -channel A -evaluate multiply "$([ $part = $sold ] && echo 1 || echo 0.3)" +channel \))
        done
        convert "${layers[@]}" -background none -flatten "${small[@]}" "content/pictures/packs/$sold.webp"
    done
fi
if is_wanted tank-behind; then
    gallery --film photos/tank-behind "$out" --every 1 --for 2
    mogrify -alpha off -crop 700x420+305+170 +repage -blur 0x5 "$out/001.0.png" "$out/002.0.png"
    cut_out "$out/001.0.png" "$out/002.0.png" content/pictures/dusk/tank-behind.png -resize 60%
fi

if is_wanted garage; then
    # For the README.
    gallery --shot windows/TankListWindow "$out/photo.png" --size 1280x720
    convert "$out/photo.png" -alpha off -quality 84 docs/garage.jpg
fi

take events 1280x720 100% christmas-pack convoy crates festival first-purchase first-purchase-crate level-gifts paint purse quiet \
    recharge shells starter-pack tank-in-parts tank-sale workshop
take events 1460x400 100% extra-card full-pay
take events 1458x838 100% legion-column
take events 1080x660 960x587! legion-mission
take events 1840x460 100% legion-war
take events 1023x600 820x481! orders season-orders
take modes 900x900 800x800 capture-the-flag clan-clash conquest free-for-all last-tank-standing no-way-back team-battle \
    tier-3-cup tier-5-cup tier-7-cup tier-9-cup training
maps=(farm-road harvest-ridge old-harbour quarry-nine saltmarsh-crossing station-twelve)
take maps 1440x2000 50% "${maps[@]}"
# The loading screen shows maps blurred.
for name in "${maps[@]}"; do
    is_wanted "$name" || continue
    gallery --shot "photos/$name" "$out/photo.png" --size 1280x720
    convert "$out/photo.png" -alpha off -resize 50% -blur 0x3 -quality 84 "content/pictures/maps/$name-blurred.jpg"
done
