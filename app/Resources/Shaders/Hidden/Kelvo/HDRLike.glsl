// Local tone mapping: each pixel is exposed for the brightness of its surroundings, which follows the scene with a delay.
#include "Include/Effect.inc"
#include "Include/Pyramid.inc"
#texture _TextureMerge 0.5 0.5 0.5 1
#float _Blend 0.5
#float _MergeBlend
#float _Broadness
#pass INIT_ITER
#pass NEXT_LEVEL
#pass BLUR
#pass MERGE
#pass COMPOSITE

#if defined(INIT_ITER)
void main()
{
    fragColor = shrunk(1.0);
}
#elif defined(MERGE)
void main()
{
    float now = luma(merged(2.2 + _Broadness, 3.0, false));
    fragColor = vec4(mix(now, texture(_TextureMerge, uv).r, _MergeBlend));
}
#elif defined(COMPOSITE)
#include "Include/Step.inc"

vec3 shade(vec3 color)
{
    // The curve keeps black and white, and takes the surroundings part of the way to a middle grey.
    float around = clamp(texture(_TextureMerge, uv).r, 0.05, 0.95);
    float gain = pow(1.2 * (1.0 - around) / around, 0.6);
    vec3 exposed = color * gain / (1.0 + min(color, 1.0) * (gain - 1.0));
    return mix(color, max(exposed + 0.25 * (luma(color) - around), 0.0), _Blend);
}
#endif
