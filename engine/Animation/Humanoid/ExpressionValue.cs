using Kelvo.Engine.Drawing;

namespace Kelvo.Engine.Animation;

/// <summary>A colour or vector of a material; under a texture's name, its scale and then its offset.</summary>
public readonly record struct MaterialSlot(RenderMaterial Material, string Property)
{
    public Vector4 Value
    {
        get
        {
            if (!IsPlacement)
                return Material.GetVector(Property);

            var offset = Material.GetTextureOffset(Property);
            return new Vector4(Material.GetTextureScale(Property), offset.X, offset.Y);
        }
    }

    private bool IsPlacement => Material.Shader.FindProperty(Property)?.Kind == ShaderPropertyKind.Texture;

    public void Set(Vector4 value)
    {
        if (!IsPlacement)
        {
            Material.SetVector(Property, value);
            return;
        }

        Material.SetTextureScale(Property, new Vector2(value.X, value.Y));
        Material.SetTextureOffset(Property, new Vector2(value.Z, value.W));
    }
}

/// <summary>One value of a material that an <see cref="Expression"/> moves, as a blush does: without it, and fully on.</summary>
public sealed record ExpressionValue(MaterialSlot Slot, Vector4 Rest, Vector4 Full);
