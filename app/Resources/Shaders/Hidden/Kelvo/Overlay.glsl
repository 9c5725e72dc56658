// Blends an image over the photo, which it fills. The layer modes are multiply, overlay and screen.
#include "Include/Effect.inc"
#include "Include/Step.inc"
#texture _OverlayTexture 0 0 0 0
#float _Blend 1
#float _Gamma 1
#float _LayerMode 1
#float _ThresholdMin 0
#float _ThresholdMax 1
#pass STRAIGHT
#pass CURVED

vec3 shade(vec3 color)
{
    vec2 size = vec2(textureSize(_OverlayTexture, 0));
    vec4 image = texture(_OverlayTexture, fromCenter() / (size * max(_Picture.z / size.x, _Picture.w / size.y)) + 0.5);
#ifdef CURVED
    image.rgb = pow(image.rgb, vec3(_Gamma));
#endif
    color = min(color, 1.0);
    vec3 multiplied = color * image.rgb;
    vec3 screened = color + image.rgb - multiplied;
    vec3 overlaid = mix(2.0 * multiplied, 2.0 * screened - 1.0, step(0.5, color));
    vec3 blended = _LayerMode < 0.5 ? multiplied : _LayerMode < 1.5 ? overlaid : screened;

    float beyond = max(_ThresholdMin - luma(color), luma(color) - _ThresholdMax);
    return mix(color, blended, _Blend * image.a * clamp(1.0 - 8.0 * beyond, 0.0, 1.0));
}
