// A line along the inside of each silhouette.
#include "Include/Effect.inc"
#include "Include/Step.inc"
#include "Include/Depth.inc"
#color _OutlineColor 0 0 0 1

vec3 shade(vec3 color)
{
    return mix(color, _OutlineColor.rgb, silhouette(uv, 1.4 * pixelScale()) * _OutlineColor.a);
}
