// Copies a texture; nothing gives transparency.

#texture _MainTex 0 0 0 0

void main()
{
    fragColor = texture(_MainTex, uv);
}
