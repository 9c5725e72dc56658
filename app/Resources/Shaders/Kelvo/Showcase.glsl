// Takes a camera's picture, whose colours are multiplied by their alpha, and gives it the straight alpha that the interface
// expects, a halo behind the figure, and edges that melt away.

#texture _MainTex 0 0 0 0
#float _Opacity 1
#color _Halo 0.62 0.6 1 0.42

void main()
{
    vec2 place = uv * 2.0 - 1.0;
    vec2 fromHalo = (place - vec2(0.0, -0.1)) / vec2(0.5, 0.62);
    vec4 drawn = texture(_MainTex, uv);
    float alpha = drawn.a + (1.0 - drawn.a) * _Halo.a * exp(-dot(fromHalo, fromHalo));
    vec3 color = alpha > 1e-4 ? (drawn.rgb + _Halo.rgb * (alpha - drawn.a)) / alpha : _Halo.rgb;

    vec2 inside = 1.0 - smoothstep(vec2(0.7, 0.86), vec2(1.0), abs(place));
    fragColor = vec4(color, alpha * inside.x * inside.y * _Opacity);
}
