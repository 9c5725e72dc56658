// Coarse pixels whose channels take only some values.
#include "Include/Effect.inc"
#include "Include/Step.inc"
#include "Include/Cells.inc"
#float _PixelRatio 1
#float _Levels 0.125
#float _Dither

vec3 shade(vec3 color)
{
    float side = cellSide(1.0 / max(_PixelRatio, 0.01));
    vec2 cell = cellOfThisPixel(side);
    color = _PixelRatio < 1.0 ? cellColor(cell, side) : color;
    return _Levels > 0.0 ? floor(color / _Levels + mix(0.5, orderedDither(cell), _Dither)) * _Levels : color;
}
