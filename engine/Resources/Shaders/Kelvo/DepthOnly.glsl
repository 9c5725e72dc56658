// A surface that is not seen and hides nothing, since it comes last; effects that read the depth find it.

#queue 4000
#pass DEPTH source=Zero destination=One cull=Off depthWrite=On

#include "Include/Mesh.inc"

#vertex
void main()
{
    vec3 position, normal;
    poseVertex(position, normal);
    gl_Position = worldToClip(position);
}

#fragment
void main()
{
    fragColor = vec4(0.0);
}
