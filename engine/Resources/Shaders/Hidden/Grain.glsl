// Film grain, strongest in the middle tones.
#include "Include/Effect.inc"
#include "Include/Step.inc"
#float _Intensity
#float _Seed

vec3 shade(vec3 color)
{
    vec2 pair = randomPair(fromCenter() / max(pixelScale(), 1.0), _Seed);
    float noise = (pair.x - pair.y) * sqrt(6.0);
    return max(color + 0.045 * _Intensity * noise * (1.0 - 0.55 * abs(2.0 * min(luma(color), 1.0) - 1.0)), 0.0);
}
