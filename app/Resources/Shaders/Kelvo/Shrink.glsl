// Shows a large picture small. Each pixel is the mean of all that it covers, so that lines and dots do not break up.
#texture _MainTex

void main()
{
    vec2 covered = fwidth(uv);

    // One sample takes in two texels each way.
    ivec2 samples = clamp(ivec2(ceil(covered * vec2(textureSize(_MainTex, 0)) / 2.0)), 1, 8);
    vec4 sum = vec4(0.0);
    for (int y = 0; y < samples.y; y++)
    {
        for (int x = 0; x < samples.x; x++)
            sum += textureLod(_MainTex, uv + ((vec2(x, y) + 0.5) / vec2(samples) - 0.5) * covered, 0.0);
    }

    fragColor = sum / float(samples.x * samples.y);
}
