/*
 * Checks that shaders compile, that faults are reported with their place, and that the lit shader
 * adds up its lights. Faulty sources come from text, are drawn in magenta, and leave one error for
 * TakeError. Since Dispose fails on any error left over, tests without TakeError also prove that
 * nothing was logged.
 */
using Kelvo.Engine.Drawing;

namespace Kelvo.Engine.Tests.Drawing;

public sealed class ShaderTests : DrawingTest
{
    [Fact]
    public void Every_built_in_shader_compiles_bare_and_with_all_its_switches() => Assert.All(Shader.BuiltInNames, name =>
    {
        var shader = Shader.Require(name);
        // Names of passes are taken out, so that the full variant does not ask for several passes
        // at once.
        var switches = shader.Source.Switches.Except(shader.Source.Passes.Select(pass => pass.Name));
        Assert.True(shader.Compile() && shader.Compile([.. switches]), string.Join('\n', Host.Errors));
    });

    [Theory]
    [InlineData("#color _Tint\n\nvoid main() { fragColor = _Tnit; }", "Faulty:3")]
    [InlineData("#pass A cull=Sideways\nvoid main() { }", "Faulty:1")]
    [InlineData("\n#include \"Nowhere.inc\"\nvoid main() { }", "Faulty:2")]
    public void A_faulty_shader_is_reported_once_with_file_and_line_and_draws_magenta(string text, string place)
    {
        var (shader, target) = (Shader.FromText("Faulty", text), new RenderTexture(1, 1));
        // Drawn twice, because TakeError accepts exactly one error: the second use must not report
        // the fault again.
        FullScreenPass.Draw(null, target, new RenderMaterial(shader));
        FullScreenPass.Draw(null, target, new RenderMaterial(shader));

        Assert.Contains(place, TakeError());
        AssertColor(new Color(1, 0, 1), target.ReadBack());
    }

    [Fact]
    public void A_fault_in_an_included_file_names_that_file_and_the_rest_of_the_scene_is_drawn()
    {
        // The constant clashes with a declaration inside the include, so the error must give the
        // include's own line. Moving that declaration in Mesh.inc changes the 3 expected below.
        var clash = Shader.FromText("Clash", "float unit;\nconst int MOST_LIGHTS = 1;\n#include \"Include/Mesh.inc\"");
        Show(Square(0.2f), new RenderMaterial(clash), x: -0.5f);
        Show(Square(0.2f), Unlit(Green), x: 0.5f);
        var picture = Host.Draw();

        Assert.Contains("Shaders/Include/Mesh.inc:3", TakeError());
        AssertColor(new Color(1, 0, 1), picture, -0.5f);
        AssertColor(Green, picture, 0.5f);
    }

    [Fact]
    public void Keywords_from_a_foreign_file_cannot_switch_on_what_the_engine_decides()
    {
        // These renderers have neither bones nor shapes. The word "defined" is reserved in the
        // preprocessor and would break the compilation if it were passed on as a macro.
        Show(Square(), Unlit(Red), x: 1).Material!.Keywords = ["SKINNED", "SHAPED", "defined"];
        Show(Square(), new RenderMaterial(Shader.ToonName) { Keywords = ["defined"] }, x: -1);

        AssertColor(Red, Host.Draw(), 0.9f);
    }

    [Theory]
    [InlineData("vrm/mtoon")]
    [InlineData("Kelvo/../VRM/MToon")]
    public void A_shader_is_found_only_by_its_exact_name(string name) => Assert.Null(Shader.Find(name));

    [Fact]
    public void The_lit_shader_adds_ambient_light_and_each_light_by_its_slant()
    {
        Light.Ambient = new Color(0, 0, 0.2f);
        // This direction has length 2 and z = 1, so it meets the ball's front at cosine 0.5. Red
        // gets 0.5 + 0.25, green 0.25, and blue 0.25 + 0.2 of ambient; the disabled light adds
        // nothing.
        Shine(new Vector3(MathF.Sqrt(3), 0, 1)).Color = Red;
        Shine(Vector3.UnitZ).Intensity = 0.25f;
        Shine(Vector3.UnitZ).Enabled = false;
        Show(Ball(), new RenderMaterial(Shader.LitName));

        AssertColor(new Color(0.75f, 0.25f, 0.45f), Draw("lit"));
    }
}
