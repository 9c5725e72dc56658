// Inside the area, the base stays where the mask is white and opaque, and vanishes where it is black or transparent.
#texture _BaseTexture
#texture _AlphaMaskTexture
#vector _Area 0 0 1 1
#include "KelvoCore/Plugins/Layer.inc"

void main()
{
    vec4 mask = texture(_AlphaMaskTexture, uv);
    fragColor = texture(_BaseTexture, uv);
    if (isInside(uv, _Area))
        fragColor.a *= brightness(mask.rgb) * mask.a;
}
