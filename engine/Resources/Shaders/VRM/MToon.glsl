// The characters' shader, with the parameters of the VRM 0.x toon material. ToonMaterial.Validate derives the keywords.

#include "Include/Mesh.inc"
#include "Include/Dissolve.inc"

#color _Color 1 1 1 1
#color _ShadeColor 0.97 0.81 0.86 1
#texture _MainTex
#texture _ShadeTexture
#float _Cutoff 0.5
#texture _BumpMap 0.5 0.5 1 1
#float _BumpScale 1

// On N.L, shade ends at _ShadeShift and full light begins at mix(1, _ShadeShift, _ShadeToony).
#float _ShadeShift 0
#float _ShadeToony 0.9
#texture _ShadingGradeTexture
#float _ShadingGradeRate 1
#float _LightColorAttenuation 0
#float _IndirectLightIntensity 0.1

// Nothing casts shadows; these two are kept for the files that carry them.
#texture _ReceiveShadowTexture
#float _ReceiveShadowRate 1

#color _RimColor 0 0 0 1
#texture _RimTexture
#float _RimLightingMix 0
#float _RimFresnelPower 1
#float _RimLift 0
#texture _SphereAdd 0 0 0 1
#color _EmissionColor 0 0 0 1
#texture _EmissionMap

#float _OutlineWidthMode 0          // 0 none, 1 centimetres in the world, 2 hundredths of half the picture's height
#float _OutlineWidth 0.5
#texture _OutlineWidthTexture
#float _OutlineScaledMaxDistance 1
#float _OutlineColorMode 0          // 0 fixed, 1 mixed with the lit surface
#color _OutlineColor 0 0 0 1
#float _OutlineLightingMix 1

#texture _UvAnimMaskTexture
#float _UvAnimScrollX 0
#float _UvAnimScrollY 0
#float _UvAnimRotation 0

#float _MToonVersion 32
#float _DebugMode 0
#float _BlendMode 0                 // a ToonBlendMode
#float _CullMode 2
#float _OutlineCullMode 1
#float _SrcBlend 1
#float _DstBlend 0
#float _ZWrite 1
#float _AlphaToMask 0
#float _Presence 1                  // with the keyword _DISSOLVES: the share of the pixels that are drawn

#pass SURFACE source=_SrcBlend destination=_DstBlend cull=_CullMode depthWrite=_ZWrite alphaToCoverage=_AlphaToMask
#pass OUTLINE when=MTOON_OUTLINE_WIDTH_WORLD,MTOON_OUTLINE_WIDTH_SCREEN source=_SrcBlend destination=_DstBlend cull=_OutlineCullMode depthWrite=_ZWrite alphaToCoverage=_AlphaToMask

vec2 animated(vec2 uv, float mask)
{
    float turn = 6.2831853 * _UvAnimRotation * seconds * mask;
    vec2 fromCentre = uv + vec2(_UvAnimScrollX, _UvAnimScrollY) * seconds * mask - 0.5;
    return mat2(cos(turn), sin(turn), -sin(turn), cos(turn)) * fromCentre + 0.5;
}

vec3 attenuated(vec3 light)
{
    return mix(light, vec3(max(light.r, max(light.g, light.b))), _LightColorAttenuation);
}

vec3 fillLight(int light, vec3 normal)
{
    return lightColor[light].rgb * 0.5 * clamp(dot(normal, towardsLight[light].xyz) + 0.5, 0.0, 1.0);
}

// All light but the brightest lamp's.
vec3 fillOn(vec3 normal)
{
    vec3 lesserLights = fillLight(1, normal) + fillLight(2, normal) + fillLight(3, normal);
    return attenuated(ambientOn(normal) * _IndirectLightIntensity + lesserLights);
}

// A character's triangles are small, so a software rasteriser takes what changes slowly from their corners.
#if defined(SUPERSAMPLED) && defined(SKINNED) && !defined(_NORMALMAP)
#define LIT_AT_CORNERS 1
#endif

#vertex
out vec2 surfaceUv;
out vec3 worldNormal;
out vec3 worldPosition;
#ifdef LIT_AT_CORNERS
out vec3 cornerFill;
out float cornerFog;
#endif

// PosedPart places these vertices too, and must stay in step.
vec4 hullVertex()
{
    float width = 0.01 * _OutlineWidth;
#ifndef MTOON_OUTLINE_WIDTH_SCREEN
    // A line much thinner than a pixel falls into dots, so it may grow towards one; far away it fades all the same.
    // Without multisampling the samples form a square grid, on which only a whole pixel gives an even line.
    float pixel = 2.0 * worldToClip(worldPosition).w / (abs(viewToClip[1].y) * viewportPixels.y);
    width = clamp((samples > 1 ? 0.8 : 1.0) * pixel, width, 4.0 * width);
#endif
#ifdef HAS_OutlineWidthTexture
    width *= textureLod(_OutlineWidthTexture, surfaceUv, 0.0).r;
#endif

#ifdef MTOON_OUTLINE_WIDTH_SCREEN
    vec4 clip = worldToClip(worldPosition);
    vec2 outwards = (mat3(worldToView) * worldNormal).xy;
    clip.xy += outwards * vec2(viewportPixels.y / viewportPixels.x, 1.0) * width * min(clip.w, _OutlineScaledMaxDistance);
#else
    // The normals behind a sharp edge lean away from the silhouette: as they are, they would leave it a dotted line.
    // Those in front of it stay, since a hull that folds there draws lines on the surface, such as beside a nose.
    vec3 view = unit(towardsEye(worldPosition));
    float cosine = dot(worldNormal, view);
    vec3 across = worldNormal - cosine * view;
    vec3 outwards = cosine < 0.0 ? cosine * view + across / max(length(across), 0.25) : worldNormal;
    vec4 clip = worldToClip(worldPosition + outwards * width);
#endif

    // Where the hull has no width it lies in the surface, which must win.
    clip.z += 2e-6 * clip.w;
    return clip;
}

void main()
{
    poseVertex(worldPosition, worldNormal);
    surfaceUv = meshUv * _MainTexPlacement.xy + _MainTexPlacement.zw;
#ifndef HAS_UvAnimMaskTexture
    surfaceUv = animated(surfaceUv, 1.0);
#endif

#ifdef LIT_AT_CORNERS
    cornerFill = fillOn(worldNormal);
    cornerFog = fogAt(worldPosition);
#endif

#ifdef OUTLINE
    gl_Position = hullVertex();
#else
    gl_Position = worldToClip(worldPosition);
#endif
}

#fragment
in vec2 surfaceUv;
in vec3 worldNormal;
in vec3 worldPosition;
#ifdef LIT_AT_CORNERS
in vec3 cornerFill;
in float cornerFog;
#endif

// The characters' textures have no mipmaps. Four looks within the pixel keep lashes and lips whole from afar;
// supersampling takes those by itself.
vec4 averaged(sampler2D picture, vec2 uv)
{
    vec2 across = dFdx(uv) * 0.125, up = dFdy(uv) * 0.125;
    vec2 first = across + 3.0 * up, second = 3.0 * across - up;
    return 0.25 * (texture(picture, uv + first, -1.0) + texture(picture, uv - first, -1.0)
        + texture(picture, uv + second, -1.0) + texture(picture, uv - second, -1.0));
}

vec3 surfaceNormal(vec2 uv)
{
    vec3 normal = unit(worldNormal);
#if defined(_NORMALMAP) && defined(HAS_BumpMap)
    // The texture's axes are found on the screen, since most characters come without tangents.
    vec3 alongX = cross(dFdy(worldPosition), normal), alongY = cross(normal, dFdx(worldPosition));
    float side = sign(dot(dFdx(worldPosition), alongX));
    vec3 tangent = unit(alongX * dFdx(uv.x) + alongY * dFdy(uv.x)) * side;
    vec3 bitangent = unit(alongX * dFdx(uv.y) + alongY * dFdy(uv.y)) * side;
    vec3 bump = texture(_BumpMap, uv).xyz * 2.0 - 1.0;
    normal = unit((tangent * bump.x + bitangent * bump.y) * _BumpScale + normal * bump.z);
#endif
#ifndef OUTLINE
    if (!gl_FrontFacing)
        normal = -normal;
#endif
    return normal;
}

// 0 in shade, 1 in light. However hard the edge is set, it is a pixel wide, so that it never shows steps.
float litShare(float facing)
{
    float softness = (1.0 - _ShadeShift) * (1.0 - _ShadeToony);
    return clamp((facing - _ShadeShift - 0.5 * softness) / max(softness, fwidth(facing) + 1e-5) + 0.5, 0.0, 1.0);
}

vec3 shaded(vec3 painted, vec2 uv, vec3 normal)
{
    vec3 lit = _Color.rgb * painted, shade = _ShadeColor.rgb;
#if defined(MAIN_IS_ShadeTexture)
    shade *= painted;
#elif defined(HAS_ShadeTexture)
    shade *= texture(_ShadeTexture, uv).rgb;
#endif

    float facing = dot(normal, towardsLight[0].xyz);
#ifdef HAS_ShadingGradeTexture
    facing = (facing + 1.0) * (1.0 - _ShadingGradeRate * (1.0 - texture(_ShadingGradeTexture, uv).r)) - 1.0;
#endif

    vec3 direct = attenuated(lightColor[0].rgb);
#ifdef LIT_AT_CORNERS
    vec3 fill = cornerFill;
#else
    vec3 fill = fillOn(normal);
#endif

    // No light makes a surface brighter than it was painted.
    float share = litShare(facing);
    vec3 color = min(mix(shade * shadeTint.rgb, lit, share) * direct + lit * fill, lit);

    vec3 view = unit(towardsEye(worldPosition));
    vec3 rim = _RimColor.rgb * pow(clamp(1.0 - dot(normal, view) + _RimLift, 1e-5, 1.0), _RimFresnelPower);
#ifdef HAS_RimTexture
    rim *= texture(_RimTexture, uv).rgb;
#endif
    color += rim * mix(vec3(1.0), min(direct * share + fill, 1.0), _RimLightingMix);

    // The place's own gleam, on the edges that face its sun.
    float edge = smoothstep(0.62, 0.9, 1.0 - dot(normal, view)) * clamp(facing + 0.3, 0.0, 1.0);
    color += 0.5 * edge * rimLight.rgb * max(1.0 - color, 0.0);

#ifdef HAS_SphereAdd
    vec3 right = unit(cross(view, vec3(worldToView[0].y, worldToView[1].y, worldToView[2].y)));
    color += texture(_SphereAdd, vec2(dot(right, normal), dot(cross(right, view), normal)) * 0.495 + 0.5).rgb;
#endif

#ifdef HAS_EmissionMap
    return color + _EmissionColor.rgb * texture(_EmissionMap, uv).rgb;
#else
    return color + _EmissionColor.rgb;
#endif
}

void main()
{
    vec2 uv = surfaceUv;
#ifdef HAS_UvAnimMaskTexture
    uv = animated(uv, texture(_UvAnimMaskTexture, uv).r);
#endif

#if !defined(HAS_MainTex)
    vec4 painted = vec4(1.0);
#elif defined(OUTLINE) || defined(SUPERSAMPLED)
    vec4 painted = texture(_MainTex, uv);
#else
    vec4 painted = averaged(_MainTex, uv);
#endif
    float opacity = _Color.a * painted.a;

#if !defined(OUTLINE)
    vec3 color = shaded(painted.rgb, uv, surfaceNormal(uv));
#elif defined(MTOON_OUTLINE_COLOR_MIXED)
    vec3 color = _OutlineColor.rgb * mix(vec3(1.0), shaded(painted.rgb, uv, surfaceNormal(uv)), _OutlineLightingMix);
#else
    vec3 color = _OutlineColor.rgb;
#endif

#ifdef LIT_AT_CORNERS
    color = mix(color, fogColor.rgb, cornerFog);
#else
    color = fogged(color, worldPosition);
#endif

#if defined(_ALPHATEST_ON)
    // With multisampling, alpha becomes coverage: the cut edge is as smooth as a mesh's.
    bool hasCoverage = samples > 1 && _AlphaToMask > 0.0;
    float alpha = clamp((opacity - _Cutoff) / (fwidth(opacity) + 1e-5) + 0.5, 0.0, 1.0);
    if (alpha < (hasCoverage ? 0.01 : 0.5))
        discard;
    fragColor = vec4(color, hasCoverage ? alpha : 1.0);
#elif defined(_ALPHABLEND_ON)
    if (opacity < 0.002)
        discard;
    fragColor = vec4(color, opacity);
#else
    fragColor = vec4(color, 1.0);
#endif

#ifdef _DISSOLVES
    if (_Presence <= dissolveThreshold())
        discard;
#endif
}
