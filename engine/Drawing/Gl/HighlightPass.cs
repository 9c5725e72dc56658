/*
 * Puts a glow around the tree of each running highlighter, one tree after another. For each,
 * Outline gathers the tree's world box, draws the tree alone into a mask as large as the target,
 * and lets the glow material read that mask in a full-screen pass, scissored to the pixels that
 * the box can reach. All highlighters share the one mask, so each glow must be laid down before
 * the next tree is drawn.
 */
using Kelvo.Engine.Scenes;
using Silk.NET.OpenGL;

namespace Kelvo.Engine.Drawing.Gl;

/// <summary>Draws each highlighted tree alone into a mask, and lays the glow around that over a camera's picture.</summary>
internal static class HighlightPass
{
    /// <summary>The line's width as a share of the picture's shorter side, and at least in pixels.</summary>
    private const float WidthShare = 0.008f, LeastWidth = 3;

    private static RenderTexture? mask;

    private static RenderMaterial Glow => field ??= new RenderMaterial("Kelvo/Highlight");

    public static void Draw(Camera camera, RenderTexture target)
    {
        // The field keeps its reference to the destroyed mask, which is why Outline asks for
        // IsAlive before using it again.
        if (Highlighter.Running.Count == 0)
            mask.OrNull()?.DestroyNow();

        foreach (var highlighter in Highlighter.Running)
        {
            if (highlighter.Color is { A: > 0 } color)
                Outline(camera, target, highlighter.Owner, color);
        }
    }

    private static void Outline(Camera camera, RenderTexture target, SceneObject tree, Color color)
    {
        var viewport = camera.PixelRect;
        if (BoundsOf(tree, camera.CullingMask) is not { } box || new Frustum(camera).SidesBeyond(box) != 0)
            return;

        if (mask is not { IsAlive: true } || mask.Width != target.Width || mask.Height != target.Height)
        {
            mask?.DestroyNow();
            mask = new RenderTexture(target.Width, target.Height) { Name = "Highlight" };
        }

        CameraPass.DrawAlone(camera, mask, tree);
        // With a viewport of 1920 x 1080 this gives 0.008 * 1080 = 8.64 pixels; with a shorter
        // side of 300 it would be 2.4, so 3 is taken. The shader gets it as a share of the target,
        // for each axis.
        var width = MathF.Max(LeastWidth, WidthShare * MathF.Min(viewport.Width, viewport.Height));
        Glow.SetColor("_Color", color);
        Glow.SetVector("_Width", new Vector4(width / target.Width, width / target.Height, 0, 0));

        var gl = GlState.Reset();
        if (target.Surface is not { } surface)
            return;

        var (x, y, wide, high) = surface.AreaOf(AreaOf(box, camera, width + 1));
        surface.Bind(needsDepth: false);
        // GlState.Apply does not track the scissor test, so it is switched off by hand after the
        // pass; left on, it would clip later draws until the next Reset.
        gl.Enable(EnableCap.ScissorTest);
        gl.Scissor(x, y, wide, high);
        FullScreenPass.Cover(gl, mask, Glow);
        gl.Disable(EnableCap.ScissorTest);
    }

    private static Bounds? BoundsOf(SceneObject member, uint layers)
    {
        Bounds? all = null;
        foreach (var component in member.ComponentSpan)
        {
            // Layers are tested for each member alone, so a child on a visible layer counts even
            // when its parent does not. The shift binds before the &: layer 5 asks for bit 5.
            if (component is not Renderer { IsActiveAndEnabled: true, Mesh: { } mesh } renderer
                || (layers >> member.Layer & 1) == 0)
                continue;

            var box = renderer is SkinnedRenderer skinned ? mesh.BoneBoxes.Around(skinned) : renderer.Bounds;
            // While there is no box yet, the left side is null and this box starts the union.
            all = all?.Including(box) ?? box;
        }

        foreach (var child in member.ChildSpan)
        {
            if (BoundsOf(child, layers) is { } box)
                all = all?.Including(box) ?? box;
        }

        return all;
    }

    /// <summary>The pixels that a box covers, and a margin; the glow takes many samples, so no others are visited.</summary>
    private static Rect AreaOf(Bounds box, Camera camera, float margin)
    {
        var viewport = camera.PixelRect;
        // The limits start crossed over, so that the corners pull them apart.
        var min = viewport.Max;
        var max = viewport.Min;
        for (var corner = 0; corner < 8; corner++)
        {
            // The bits of the number choose the side on each axis: corner 5 is 101, so the far end
            // of X and Z and the near end of Y.
            var seen = camera.WorldToScreen(box.Min + box.Size * new Vector3(corner & 1, corner >> 1 & 1, corner >> 2));
            // A corner in front of the near plane has no usable place on the screen, so the whole
            // viewport is taken.
            if (seen.Z < camera.Near)
                return viewport;

            min = Vector2.Min(min, seen.AsVector2() - new Vector2(margin));
            max = Vector2.Max(max, seen.AsVector2() + new Vector2(margin));
        }

        return Rect.FromMinMax(
            Vector2.Round(Vector2.Clamp(min, viewport.Min, viewport.Max)),
            Vector2.Round(Vector2.Clamp(max, viewport.Min, viewport.Max)));
    }
}
