using Kelvo.Engine.Scenes;
using Kelvo.Engine.UI;

namespace Kelvo.Testing;

/// <summary>Builds the trees of tests and measures in few words.</summary>
internal static class Elements
{
    public static UIRect Child(UIRect parent, params Component[] components)
    {
        var rect = UIRect.Create("Element", parent);
        foreach (var component in components)
            rect.Owner.AddComponent(component);

        return rect;
    }

    /// <summary>A child placed from its parent's lower left corner.</summary>
    public static UIRect Box(UIRect parent, float x, float y, float width, float height, params Component[] components) =>
        Child(parent, components).Fix(Axis.X, width, 0, x + width / 2).Fix(Axis.Y, height, 0, y + height / 2);
}
