#!/bin/sh
# Makes the tutorial's six pictures from those that TutorialTruthTests keeps of the real town. Needs ImageMagick.
# Run ./test app first, and both again when the town or the stage's controls have changed.
cd "$(dirname "$0")/../../../.."; set -e
kept=artifacts/pictures/app/tutorial

# page NUMBER PICTURE...: five pixels for each of the card's 125 by 100 units.
page() {
  number=$1; shift
  convert "$@" -alpha off -resize 625x500 -depth 8 -strip "app/Resources/Sprites/StudioTutorial$number.png"
}

page 0 $kept/town.png
page 1 $kept/flight.png
# Before and after: the right halves of two screens, with a white line between them.
page 2 $kept/camera.png $kept/shutter.png -gravity east -crop 50%x100%+0+0 +repage +append +repage \
  -gravity northwest -fill white -draw "rectangle 500,0 508,800"
page 3 $kept/filters.png
page 4 $kept/tavo.png
page 5 $kept/together.png
