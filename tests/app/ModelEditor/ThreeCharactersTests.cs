using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Main;

namespace Kelvo.Tests;

/// <summary>Makes people as a new user would, by the pointer alone, and keeps their pictures to be looked at.</summary>
public sealed class ThreeCharactersTests : ProgramTest
{
    [Theory]
    [InlineData("Aoi", CharacterType.Female, 430, 780, 1, 7, 2, 3)]
    [InlineData("Mira", CharacterType.Female, 1280, 720, 4, 2, 9, 2)]
    [InlineData("Ren", CharacterType.Male, 1280, 720, 2, 10, 11, 1)]
    public void A_few_taps_make_somebody_else(
        string name, CharacterType type, int width, int height, int style, int hairColor, int skin, int outfit)
    {
        Host.Resize(width, height);
        App.SignIn();
        App.MakeCharacter(name, type);
        App.ClearHome();
        var before = Look();

        Main.EditSelectedModel();
        App.Settle();
        App.Click("Face");
        Tap(App.Presets[style].Cell);
        App.Click("Hair");
        Tap(App.Presets[style].Cell);
        Tap(App.FindAll("Colors/ColorItemCellTransform")[hairColor]);
        App.Click("Body");
        Tap(App.FindAll("SkinColorSetItemCellTransform")[skin]);
        App.Click("Confirm");
        Main.EditSelectedClothing();
        App.Settle();
        Tap(App.Presets[outfit].Cell);
        App.Click("Confirm");

        Assert.Equal(Mode.Home, Main.Mode);
        Assert.True(Gallery.Difference(before, Look()) > 0.02);

        void Tap(UIRect cell) => App.Click(App.Reveal(cell));

        // Always in the same moment of the clip: swaying alone changes more of the picture than that.
        Picture Look()
        {
            Main.ModelOrigin!.GetComponent<Animator>()!.Play("Home");
            Host.Step(2);
            Main.MoveCameraToHomeModeInitialPosition(immediately: true);
            return App.Keep($"editor/made-{name}");
        }
    }
}
