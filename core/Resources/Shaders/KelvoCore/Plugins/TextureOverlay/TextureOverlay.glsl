// One texture over another, inside the area.
#texture _BaseTexture
#texture _BlendTexture 0 0 0 0
#vector _Area 0 0 1 1
#include "KelvoCore/Plugins/Composition.inc"

void main()
{
    vec4 base = texture(_BaseTexture, uv);
    vec4 layer = texture(_BlendTexture, uv);
    fragColor = isInside(uv, _Area) ? compose(base, layer) : base;
}
