// The pyramid holds the picture for the diffusion, and in alpha how much of it blooms.
#include "Include/Effect.inc"
#include "Include/Pyramid.inc"
#texture _TextureBlurred 0 0 0 0
#texture _TextureGlow 0 0 0 0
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
#pass MERGE_GLOW
#pass COMPOSITE_WITH_GLOW

#if defined(INIT_ITER)
void main()
{
    fragColor = shrunk(_BloomThreshold);
}
#elif defined(MERGE)
void main()
{
    fragColor = vec4(min(merged(0.7 + _DiffusionBroadness, 1.5, false), 1.0), 1.0);
}
#elif defined(MERGE_GLOW)
void main()
{
    vec3 glow = 1.2 * _BloomIntensity * merged(2.0 + _BloomBroadness, 3.0, true);
    fragColor = vec4(glow / (1.0 + glow), 1.0);
}
#elif defined(COMPOSITE) || defined(COMPOSITE_WITH_GLOW)
#include "Include/Step.inc"

vec3 shade(vec3 color)
{
    vec3 soft = texture(_TextureBlurred, uv).rgb;
    vec3 light = soft * (0.42 * _DiffusionIntensity * smoothstep(0.45, 0.95, luma(soft)));
#ifdef COMPOSITE_WITH_GLOW
    light += texture(_TextureGlow, uv).rgb;
#endif
    color += max(1.0 - color, 0.0) * min(light, 1.0);
    return mix(color, max(color, soft), 0.16 * _DiffusionIntensity);
}
#endif
