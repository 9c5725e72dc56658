namespace Kelvo.View;

/// <summary>The shadows of what floats above a page. They are a deep blue, never black.</summary>
public static class Shadows
{
    /// <summary>The shadow of a floating button or pill.</summary>
    public static Shadow Low() => Make(drop: 1, blur: 2, alpha: 0.16f);

    /// <summary>The shadow of a sheet or a dialog.</summary>
    public static Shadow High() => Make(drop: 3, blur: 6, alpha: 0.18f);

    /// <summary>The shadow that sets something white off from a stage, which may be white too.</summary>
    public static Shadow Edge() => Make(drop: 0.3f, blur: 1.2f, alpha: 0.24f);

    private static Shadow Make(float drop, float blur, float alpha) =>
        new() { Color = (Color)new Color32(11, 37, 64) with { A = alpha }, Offset = new(0, -drop), Blur = blur };
}
