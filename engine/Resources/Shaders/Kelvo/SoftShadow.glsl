// Multiplies the ground under a character. Lengths are metres on the ground, whose origin lies under the hips.

#include "Include/Mesh.inc"

#color _Tint 0.62 0.56 0.74 1   // alpha is the strength
#float _Altitude 0              // from 0 on the ground to 1 where the shadow is gone
#float _Radius 0.36             // of the body's shadow
#float _HalfSide 1              // the mesh runs from -1 to 1
#vector _LeftFoot 0 0 0 0       // heel and toes
#vector _RightFoot 0 0 0 0
#float _LeftDepth 0
#float _RightDepth 0

#queue 2500
#pass SHADOW source=DstColor destination=Zero depthWrite=Off

#vertex
out vec2 place;

void main()
{
    vec3 position, normal;
    poseVertex(position, normal);
    place = meshPosition.xz * _HalfSide;
    gl_Position = worldToClip(position);
}

#fragment
in vec2 place;

float blur(vec2 offset, float radius)
{
    return exp(-dot(offset, offset) / (radius * radius));
}

float foot(vec4 line, float depth)
{
    vec2 along = line.zw - line.xy, offset = place - line.xy;
    offset -= along * clamp(dot(offset, along) / max(dot(along, along), 1e-6), -0.2, 1.2);
    return depth * blur(offset, mix(0.2, 0.1, depth));
}

void main()
{
    float body = 0.62 * (1.0 - _Altitude) * (1.0 - _Altitude) * blur(place, _Radius);
    float open = (1.0 - body) * (1.0 - 0.8 * foot(_LeftFoot, _LeftDepth)) * (1.0 - 0.8 * foot(_RightFoot, _RightDepth));
    float shadow = (1.0 - open) * (1.0 - smoothstep(0.75, 1.0, length(place) / _HalfSide));

    // An alpha of 0 leaves the picture's own.
    fragColor = vec4(mix(vec3(1.0), _Tint.rgb, shadow * _Tint.a), 0.0);
}
