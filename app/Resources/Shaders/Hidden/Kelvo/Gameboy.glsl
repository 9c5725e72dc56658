// A liquid-crystal display of four greens, whose dots cast a shadow on the ground behind them.
#include "Include/Effect.inc"
#include "Include/Step.inc"
#include "Include/Cells.inc"
#float _Shadow 1
#float _PixSize 3
#float _PixInterval 1

float dotDarkness(vec2 cell, float side)
{
    float tone = cellTone(cell, side);
    return 1.0 - min(floor(tone * 3.0 + mix(0.5, orderedDither(cell), 0.6)), 3.0) / 3.0;
}

vec3 shade(vec3 color)
{
    float period = max(_PixSize + _PixInterval, 1e-3);
    float side = cellSide(period);
    vec2 cell = cellOfThisPixel(side);

    // A gap of less than a pixel dims the whole dot.
    vec2 onDot = clamp(uv * _Picture.xy - cell * side + 0.5 - side * _PixInterval / period, 0.0, 1.0);
    vec3 ground = vec3(0.76, 0.82, 0.5) * (1.0 - 0.22 * _Shadow * dotDarkness(cell + vec2(-1.0, 1.0), side));
    float darkness = dotDarkness(cell, side);
    vec3 crystal = mix(vec3(0.66, 0.77, 0.38), vec3(0.06, 0.2, 0.13), darkness);
    return mix(ground, crystal, mix(0.6, 1.0, onDot.x * onDot.y) * (0.6 + 0.4 * darkness));
}
