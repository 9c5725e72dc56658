using Kelvo.Engine;
using Kelvo.Engine.Markup;

namespace Kelvo.View;

/// <summary>The shadows of what floats above a page. They are a deep blue, never black.</summary>
public static class Lifts
{
    /// <summary>For floating buttons and pills.</summary>
    public static Shadow Low() => Lift(drop: 1, blur: 2, alpha: 0.16f);

    /// <summary>For sheets and dialogs.</summary>
    public static Shadow High() => Lift(drop: 3, blur: 6, alpha: 0.18f);

    private static Shadow Lift(float drop, float blur, float alpha) =>
        new() { Color = (Color)new Color32(11, 37, 64) with { A = alpha }, Offset = new(0, -drop), Blur = blur };
}
