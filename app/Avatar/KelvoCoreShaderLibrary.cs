using Kelvo.Engine.Drawing;
using KelvoCore.Common.ScriptableObjects;

namespace Kelvo;

/// <summary>
/// The shaders that the catalogue's materials may name. A parameter's key is its property's name without the underscore.
/// </summary>
public static class KelvoCoreShaderLibrary
{
    public static ShaderLibrary Create()
    {
        var toon = Shader.Require(Shader.ToonName);
        var properties = toon.Properties.Select(
            property => new ShaderLibrary.PropertyDef(property.Name.TrimStart('_'), property.Name));
        return new ShaderLibrary(new ShaderLibrary.Entry(Shader.ToonName, toon, [.. properties]));
    }
}
