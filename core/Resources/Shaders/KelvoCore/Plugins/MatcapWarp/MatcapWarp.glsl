// The picture of a lit sphere, turned, tinted and weakened. Compression (0 to 1) pushes its light out towards the rim.
#texture _MainTex
#color _BaseColor 1 1 1 1
#float _CompressionRatio 0
#float _Strength 1
#matrix _TextureTransform

void main()
{
    vec2 point = (_TextureTransform * vec4(2.0 * uv - 1.0, 0.0, 1.0)).xy;
    point *= pow(clamp(length(point), 1e-4, 1.0), 3.0 * clamp(_CompressionRatio, 0.0, 1.0));

    // The input may repeat; its opposite edge must not bleed into the rim.
    vec2 margin = 0.5 / vec2(textureSize(_MainTex, 0));
    fragColor = texture(_MainTex, clamp(0.5 * point + 0.5, margin, 1.0 - margin)) * _BaseColor * vec4(vec3(_Strength), 1.0);
}
