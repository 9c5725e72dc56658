// Brightness, contrast, saturation, warmth and hue, in this order.
#include "Include/Effect.inc"
#include "Include/Step.inc"
#float _Brightness
#float _Contrast
#float _Saturation
#float _Warmth
#float _HueShift
#pass SAME_HUE
#pass TURNED_HUE

vec3 shade(vec3 color)
{
    color = (color + _Brightness - 0.5) * (1.0 + _Contrast) + 0.5;
    color = mix(vec3(luma(color)), color, 1.0 + _Saturation);
    color *= 1.0 + _Warmth * vec3(0.6, 0.075, -0.7);
#ifdef TURNED_HUE
    const vec3 grey = vec3(0.57735027);
    color = mix(grey * dot(grey, color), color, cos(_HueShift)) + cross(grey, color) * sin(_HueShift);
#endif
    return clamp(color, 0.0, 1.0);
}
