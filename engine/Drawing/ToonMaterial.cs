/*
 * Turns the few modes chosen on a toon material into the blend factors, depth writing, keywords,
 * render queue and outline culling that drawing goes by. Validate reads those modes from the
 * material itself, writes the derived values back and ends with the outline. Nothing here watches
 * the material, so Validate has to run again after a mode or the normal map changes.
 */
namespace Kelvo.Engine.Drawing;

/// <summary>The values of a toon material's "_BlendMode".</summary>
public enum ToonBlendMode
{
    Opaque,
    Cutout,
    Transparent,
    TransparentWithDepth,
}

/// <summary>Makes materials of the VRM 0.x toon shader, and keeps them consistent.</summary>
public static class ToonMaterial
{
    private const int QueuesOfAMode = 50;

    /// <summary>An opaque surface without pictures or an outline.</summary>
    public static RenderMaterial Plain(string name, Color lit, Color shade)
    {
        var material = new RenderMaterial(Shader.ToonName) { Name = name };
        material.SetColor("_Color", lit);
        material.SetColor("_ShadeColor", shade);
        Validate(material, isBlendModeChangedByUser: true);
        return material;
    }

    /// <summary>Derives all that follows from "_BlendMode", "_CullMode", the outline's two modes and the normal map.</summary>
    /// <param name="isBlendModeChangedByUser">The queue becomes the mode's own; otherwise it is only kept in its range.</param>
    public static void Validate(RenderMaterial material, bool isBlendModeChangedByUser)
    {
        var mode = (ToonBlendMode)material.GetFloat("_BlendMode");
        var isBlended = mode is ToonBlendMode.Transparent or ToonBlendMode.TransparentWithDepth;
        material.SetFloat("_SrcBlend", (int)(isBlended ? BlendFactor.SrcAlpha : BlendFactor.One));
        material.SetFloat("_DstBlend", (int)(isBlended ? BlendFactor.OneMinusSrcAlpha : BlendFactor.Zero));
        // Only Transparent leaves depth unwritten; TransparentWithDepth blends with the same
        // factors but still writes it.
        material.SetFloat("_ZWrite", mode == ToonBlendMode.Transparent ? 0 : 1);
        material.SetFloat("_AlphaToMask", mode == ToonBlendMode.Cutout ? 1 : 0);
        material.SetKeyword("_ALPHATEST_ON", mode == ToonBlendMode.Cutout);
        material.SetKeyword("_ALPHABLEND_ON", isBlended);
        material.SetKeyword("_ALPHAPREMULTIPLY_ON", false);
        material.SetKeyword("_NORMALMAP", material.GetTexture("_BumpMap") is not null);

        var (own, lowest, highest) = QueuesOf(mode);
        // Opaque and Cutout have a range of one queue, so for them the clamp also gives the mode's
        // own. A Transparent material at RenderQueues.Transparent - 60 is raised to Transparent -
        // 49.
        material.RenderQueue = isBlendModeChangedByUser ? own : Math.Clamp(material.RenderQueue, lowest, highest);
        ValidateOutline(material);
    }

    /// <summary>
    /// Both bounds are inclusive. Transparent counts down from its own queue and
    /// TransparentWithDepth up from its own, 50 queues each. An unknown mode falls to the opaque
    /// queue, in line with the unblended, depth-writing state that Validate gives it.
    /// </summary>
    private static (int Own, int Lowest, int Highest) QueuesOf(ToonBlendMode mode) => mode switch
    {
        ToonBlendMode.Cutout => (RenderQueues.Cutout, RenderQueues.Cutout, RenderQueues.Cutout),
        ToonBlendMode.Transparent =>
            (RenderQueues.Transparent, RenderQueues.Transparent - QueuesOfAMode + 1, RenderQueues.Transparent),
        ToonBlendMode.TransparentWithDepth =>
            (RenderQueues.FirstBlended, RenderQueues.FirstBlended, RenderQueues.FirstBlended + QueuesOfAMode - 1),
        _ => (RenderQueues.Opaque, RenderQueues.Opaque, RenderQueues.Opaque),
    };

    private static void ValidateOutline(RenderMaterial material)
    {
        var widthMode = (int)material.GetFloat("_OutlineWidthMode");
        var isLit = material.GetFloat("_OutlineColorMode") != 0;
        material.SetKeyword("MTOON_OUTLINE_WIDTH_WORLD", widthMode == 1);
        // PosedPart.Pose reads this keyword and then keeps all the hull's triangles that culling
        // leaves.
        material.SetKeyword("MTOON_OUTLINE_WIDTH_SCREEN", widthMode == 2);
        material.SetKeyword("MTOON_OUTLINE_COLOR_FIXED", widthMode is 1 or 2 && !isLit);
        material.SetKeyword("MTOON_OUTLINE_COLOR_MIXED", widthMode is 1 or 2 && isLit);

        var showsInside = (CullMode)material.GetFloat("_CullMode") == CullMode.Front;
        // The hull shows the side facing away from the surface's, so CullMode.Off also yields
        // Front here.
        material.SetFloat("_OutlineCullMode", (int)(showsInside ? CullMode.Back : CullMode.Front));
    }
}
