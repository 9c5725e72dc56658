namespace Kelvo.Engine.Drawing;

public enum ShaderPropertyKind
{
    Float,
    Color,
    Vector,
    Matrix,
    Texture,
}

/// <summary>A value that a shader takes from its material.</summary>
/// <param name="Default">A float is in X; for a texture it is the colour that is sampled while there is none.</param>
public sealed record ShaderProperty(string Name, ShaderPropertyKind Kind, Vector4 Default);
