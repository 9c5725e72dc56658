// A matt surface for surroundings.

#include "Include/Plain.inc"

#color _EmissionColor 0 0 0 1

#fragment
void main()
{
    vec3 normal = unit(gl_FrontFacing ? worldNormal : -worldNormal);
    vec3 light = ambientOn(normal);
    for (int i = 0; i < lightCount; i++)
        light += lightColor[i].rgb * max(dot(normal, towardsLight[i].xyz), 0.0);

    vec4 color = surfaceColor();
    fragColor = vec4(fogged(color.rgb * light + _EmissionColor.rgb, worldPosition), color.a);
}
