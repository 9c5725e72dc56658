// Fills the target with the middle of a picture of another shape, undistorted. Aspects are width over height.
#texture _MainTex
#float _SrcAspect 1
#float _DstAspect 1

void main()
{
    vec2 kept = min(vec2(_DstAspect / _SrcAspect, _SrcAspect / _DstAspect), 1.0);
    fragColor = texture(_MainTex, 0.5 + (uv - 0.5) * kept);
}
