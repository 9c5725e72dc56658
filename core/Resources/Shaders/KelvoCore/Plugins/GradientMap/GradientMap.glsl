// The base's brightness picks a colour from a gradient that runs from dark (left) to light (right).
#texture _BaseTexture
#texture _GradientTexture
#include "KelvoCore/Plugins/Layer.inc"

void main()
{
    vec4 base = texture(_BaseTexture, uv);
    fragColor = vec4(texture(_GradientTexture, vec2(brightness(base.rgb), 0.5)).rgb, base.a);
}
