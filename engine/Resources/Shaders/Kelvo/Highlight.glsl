// A glow around whatever is opaque in a mask, and nothing within it.

#texture _MainTex 0 0 0 0
#color _Color 1 1 1 1
#vector _Width 0.01 0.01 0 0    // in texture coordinates

#pass GLOW source=SrcAlpha destination=OneMinusSrcAlpha

const int TAPS = 20;
const float GOLDEN_ANGLE = 2.39996323;

void main()
{
    float covered = 0.0;
    for (int i = 0; i < TAPS; i++)
    {
        float angle = float(i) * GOLDEN_ANGLE, radius = sqrt((float(i) + 0.5) / float(TAPS));
        covered += textureLod(_MainTex, uv + vec2(cos(angle), sin(angle)) * radius * _Width.xy, 0.0).a;
    }

    float glow = smoothstep(0.0, 0.28, covered / float(TAPS));
    fragColor = vec4(_Color.rgb, _Color.a * glow * (1.0 - textureLod(_MainTex, uv, 0.0).a));
}
