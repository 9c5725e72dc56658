// Blends an image over the photo, which it fills. The layer modes are multiply, overlay and screen.
#include "Include/Effect.inc"
#include "Include/Step.inc"
#texture _OverlayTexture 0 0 0 0
#float _Blend 1
#float _Gamma 1
#float _LayerMode 1
#float _ThresholdMin 0
#float _ThresholdMax 1
// The share of the image that the whole picture spans.
#vector _Span 1 1
#pass PLAIN
#pass SHAPED_BY_GAMMA_AND_THRESHOLDS

vec3 shade(vec3 color)
{
    vec4 image = texture(_OverlayTexture, (uv - 0.5) * _Span.xy + 0.5);
    color = min(color, 1.0);
#ifndef PLAIN
    image.rgb = pow(image.rgb, vec3(_Gamma));
    image.a *= clamp(1.0 - 8.0 * max(_ThresholdMin - luma(color), luma(color) - _ThresholdMax), 0.0, 1.0);
#endif
    vec3 multiplied = color * image.rgb;
    vec3 screened = color + image.rgb - multiplied;
    vec3 overlaid = mix(2.0 * multiplied, 2.0 * screened - 1.0, greaterThan(color, vec3(0.5)));
    return mix(color, _LayerMode < 0.5 ? multiplied : _LayerMode < 1.5 ? overlaid : screened, _Blend * image.a);
}
