// Lays a logo over the photo in the target, where the preview shows it: fitted into the middle of a square at the lower right,
// whose side is a quarter of the photo's shorter side. Aspects are width over height.
#texture _MainTex
#float _SrcAspect 1
#float _DstAspect 1
#float _FrameWidth 0
#pass LOGO source=SrcAlpha destination=OneMinusSrcAlpha

void main()
{
    // Lengths are in shorter sides of the photo.
    vec2 photo = max(vec2(_DstAspect, 1.0 / _DstAspect), 1.0);
    const float SIDE = 0.25;
    vec2 logo = SIDE * min(vec2(_SrcAspect, 1.0 / _SrcAspect), 1.0);
    float inset = 0.125 * SIDE + 0.1 * _FrameWidth;
    vec2 center = vec2(photo.x - inset - 0.5 * SIDE, inset + 0.5 * SIDE);

    vec2 inLogo = (uv * photo - center) / logo + 0.5;
    vec2 halfTexel = 0.5 / vec2(textureSize(_MainTex, 0));
    fragColor = texture(_MainTex, clamp(inLogo, halfTexel, 1.0 - halfTexel));
    if (inLogo != clamp(inLogo, 0.0, 1.0))
        discard;
}
