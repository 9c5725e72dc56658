// A flat colour over the base texture, inside the area.
#texture _BaseTexture
#color _BlendColor 1 1 1 1
#vector _Area 0 0 1 1
#include "KelvoCore/Plugins/Composition.inc"

void main()
{
    vec4 base = texture(_BaseTexture, uv);
    fragColor = isInside(uv, _Area) ? compose(base, _BlendColor) : base;
}
