// Darkens the photo towards its corners.
#include "Include/Effect.inc"
#include "Include/Step.inc"
#float _Intensity

vec3 shade(vec3 color)
{
    float outwards = length(fromCenter() / _Picture.zw) * sqrt(2.0);
    return color * (1.0 - _Intensity * smoothstep(0.38, 1.0, outwards));
}
