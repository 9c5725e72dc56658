/*
 * Checks that lookups by name are case-sensitive and take the first match, and how a destroyed
 * shader is matched.
 */
using Kelvo.Engine.Drawing;
using KelvoCore.Common.ScriptableObjects;

namespace KelvoCore.Tests.Foundation;

public sealed class ShaderLibraryTests
{
    [Fact]
    public void The_first_exact_match_counts_and_a_destroyed_shader_is_none()
    {
        var shader = Shader.FromText("gone", "");
        ShaderLibrary.Entry first = new("toon", shader, [new("Color", "_First"), new("Color", "_Second")]);
        var library = new ShaderLibrary(first, new("toon", null, []));

        Assert.Same(first, library.GetEntryByName("toon"));
        Assert.Null(library.GetEntryByName("Toon"));
        Assert.Equal("_First", first.FindPropertyName("Color"));
        // Null finds the second entry while the first shader lives; once destroyed, that shader
        // counts as null and the earlier entry wins.
        Assert.NotSame(first, library.GetEntryByShader(null));
        shader.DestroyNow();
        Assert.Same(first, library.GetEntryByShader(null));
    }
}
