// The pyramid holds the picture for the diffusion, and in alpha how much of it blooms.
#include "Include/Effect.inc"
#include "Include/Pyramid.inc"
#texture _TextureBlurred 0 0 0 0
#float _BloomIntensity
#float _BloomThreshold 0.7
#float _BloomBroadness
#float _DiffusionIntensity
#float _DiffusionBroadness
#pass INIT_ITER
#pass NEXT_LEVEL
#pass BLUR
#pass MERGE
#pass COMPOSITE

#if defined(INIT_ITER)
void main()
{
    fragColor = shrunk(_BloomThreshold);
}
#elif defined(MERGE)
void main()
{
    fragColor = merged(vec4(vec3(1.0 + _DiffusionBroadness), 1.0 + _BloomBroadness), vec4(vec3(1.5), 4.0));
}
#elif defined(COMPOSITE)
#include "Include/Step.inc"

vec3 shade(vec3 color)
{
    vec4 blurred = texture(_TextureBlurred, uv);
    vec3 soft = min(blurred.rgb, 1.0);
    vec3 haze = soft * (0.42 * _DiffusionIntensity * smoothstep(0.45, 0.95, luma(soft)));
    vec3 glow = soft * (0.8 * _BloomIntensity * blurred.a / max(max(soft.r, soft.g), max(soft.b, 0.2)));
    color += max(1.0 - color, 0.0) * min(haze + glow / (1.0 + glow), 1.0);
    return mix(color, max(color, soft), 0.16 * _DiffusionIntensity);
}
#endif
