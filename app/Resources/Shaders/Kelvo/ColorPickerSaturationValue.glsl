// The colour picker's square for one hue: saturation grows to the right, value upwards.
#float _Hue 0
#include "Include/Hue.inc"

void main()
{
    fragColor = vec4(mix(vec3(1.0), pureHue(_Hue), uv.x) * uv.y, 1.0);
}
