// The colour picker's bar: all hues from the bottom to the top.
#include "Include/Hue.inc"

void main()
{
    fragColor = vec4(pureHue(uv.y), 1.0);
}
