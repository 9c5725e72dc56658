/*
 * Plays a new user's first visit in the real program, from sign-in to a saved photo, then kills it
 * and starts it again in the same home. The private methods are the stages of that visit and
 * depend on their order, as each begins on the screen where the one before ended. The second
 * window never signs in, so finding the character there shows that account and character were on
 * disk before the kill.
 */
namespace Kelvo.Tests;

public sealed class FirstVisitTests
{
    [Fact]
    public void A_new_user_photographs_their_character_in_a_world_and_finds_it_again_after_a_crash()
    {
        using var home = new NewHome();
        using (var window = new ProgramWindow(home, "first-visit"))
        {
            window.SignIn("Ada");
            window.MakeCharacter("Female", "Hinata");
            Dress(window);
            EnterTown(window);
            Walk(window);
            Pose(window);
            TakePhoto(window);
            // Has to come before the kill, which leaves the program no time to finish writing.
            Assert.NotEmpty(Directory.GetFiles(home.Photos, "*.png"));
            window.Kill();
        }

        using var next = new ProgramWindow(home, "after-crash");
        next.WaitFor("Home/Studio");
        next.Keep("home");
        next.Click("Home/Characters");
        next.WaitForText("Hinata");
        next.Keep("characters");
        next.End();
    }

    private static void Dress(ProgramWindow window)
    {
        window.Click("Home/ClothingEditor");
        window.ScrollWithoutFocus("ClothingEdition/CategoryCellTransform");
        window.Click("ClothingEdition/PresetOptionCellTransform");
        // WaitFor does not accept a disabled control, so the picture is taken once Undo can be
        // used.
        window.WaitFor("ClothingEdition/Undo");
        window.Keep("clothes");
        window.Click("ClothingEdition/Confirm");
    }

    private static void EnterTown(ProgramWindow window)
    {
        window.Click("Home/Studio");
        window.WaitFor("StudioSelection/Singleplay");
        window.Keep("worlds");
        window.Click("StudioSelection/Singleplay");
        window.WaitFor("Stage/Next");
        window.Keep("tutorial");
        // The number of tutorial pages is left open; the click after the loop leaves the last one.
        while (!window.Look().Texts.Any(text => text.StartsWith("This is all", StringComparison.Ordinal)))
            window.Click("Stage/Next");

        window.Click("Stage/Next");
    }

    private static void Walk(ProgramWindow window)
    {
        window.WaitFor("Stage/Pose");
        window.Keep("town");
        // The report has an avatar only once the stage is loaded.
        var start = window.Look().Avatar!.Position;
        window.Hold("a", "the avatar has gone a metre", now => Vector3.Distance(now.Avatar!.Position, start) > 1);
    }

    private static void Pose(ProgramWindow window)
    {
        window.Click("Stage/Pose");
        window.Click("Stage/Poses");
        window.Click("Stage/Emotion");
        window.WaitUntil("the avatar has taken the pose", now => now.Avatar!.Emote is not null);
        window.Keep("pose");
    }

    private static void TakePhoto(ProgramWindow window)
    {
        window.Click("Stage/Photo");
        window.Click("Stage/Shutter");
        window.WaitFor("PhotoPreview/Save");
        window.Keep("photo");
        window.Click("PhotoPreview/Save");
        // The shutter can be clicked again only when the preview no longer covers it.
        window.WaitFor("Stage/Shutter");
    }
}
