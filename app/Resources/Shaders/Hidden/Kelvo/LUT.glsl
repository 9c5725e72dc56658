// Looks each colour up in a table, between the two squares nearest to its blue.
#include "Include/Effect.inc"
#include "Include/Step.inc"
#texture _LutTexture
#float _Blend 1

vec3 shade(vec3 color)
{
#ifdef HAS_LutTexture
    float side = float(textureSize(_LutTexture, 0).y);
    vec3 entry = clamp(color, 0.0, 1.0) * (side - 1.0);
    float square = min(floor(entry.b), side - 2.0);
    vec2 place = vec2((square + (entry.r + 0.5) / side) / side, 1.0 - (entry.g + 0.5) / side);
    vec3 lower = texture(_LutTexture, place).rgb;
    vec3 upper = texture(_LutTexture, place + vec2(1.0 / side, 0.0)).rgb;
    color = mix(color, mix(lower, upper, entry.b - square), _Blend);
#endif
    return color;
}
