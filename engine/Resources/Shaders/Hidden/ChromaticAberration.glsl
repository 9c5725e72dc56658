// Smears each point along the way to the middle into a small spectrum, which grows towards the corners.
#include "Include/Effect.inc"
#include "Include/Step.inc"
#float _Intensity

vec3 shade(vec3 color)
{
    vec2 outwards = fromCenter() / _Picture.zw;
    vec2 spread = (uv - 0.5) * dot(outwards, outwards) * 0.03 * _Intensity;
    return texture(_MainTex, uv - 2.0 * spread).rgb * vec3(0.5, 0.0, 0.0)
        + texture(_MainTex, uv - spread).rgb * vec3(0.5, 0.25, 0.0)
        + color * vec3(0.0, 0.5, 0.0)
        + texture(_MainTex, uv + spread).rgb * vec3(0.0, 0.25, 0.5)
        + texture(_MainTex, uv + 2.0 * spread).rgb * vec3(0.0, 0.0, 0.5);
}
