/*
 * Drives the main window's modes, overlays, measurements and toasts, and checks what the view
 * model, camera and light make of them. Most tests set a mode or an overlay directly on `Main`,
 * step the host where the effect needs a frame, and then read the state. Two of them find
 * properties by name through reflection, so the members of `Mode` and `Overlay` must match those
 * names.
 */
using Kelvo.Engine.Hosting;
using Kelvo.Main;

namespace Kelvo.Tests;

public sealed class NavigationTests : ProgramTest
{
    [Fact]
    public void The_back_key_closes_the_overlays_that_need_no_answer_and_is_blocked_by_the_others()
    {
        // Bit n is set when the overlay with the numeric value n closes on Escape: 1 to 4, 8 to 10
        // and 18 to 22. Inserting an overlay shifts the values after it, and this mask must shift
        // with them.
        const long Closable = 0x7c071e;
        StartAtHome();
        Main.PushMode(Mode.Settings);
        List<string?> announced = [];
        Main.PropertyChanged += (_, change) => announced.Add(change.PropertyName);
        foreach (var overlay in Enum.GetValues<Overlay>().Skip(1))
        {
            announced.Clear();
            Main.ActiveOverlay = overlay;
            // Exactly one property may be true for each overlay, its own. `ActiveBackdrop` is left
            // out because it stands for no single overlay.
            var test = Assert.Single(typeof(MainViewModel).GetProperties(), property =>
                property.Name.StartsWith("Active") && property.Name != "ActiveBackdrop" && property.GetValue(Main) is true);
            Assert.Equal($"Active{overlay}", test.Name, ignoreCase: true);
            Assert.Contains(test.Name, announced);

            Main.Escape();
            // The shift binds tighter than the `&`. For the value 4 the lowest bit is then 1, so
            // Escape closes it; for 5 it is 0 and the overlay stays.
            var isClosable = (Closable >> (int)overlay & 1) == 1;
            Assert.Equal((isClosable ? Overlay.None : overlay, Mode.Settings), (Main.ActiveOverlay, Main.Mode));
        }

        Main.ActiveOverlay = Overlay.None;
        Host.Press(Key.Escape);
        // Settings was the only mode above Home, so the second press must change nothing, while a
        // direct `PopMode` throws.
        Host.Press(Key.Escape);
        Assert.Equal(Mode.Home, Main.Mode);
        Assert.Throws<InvalidOperationException>(Main.PopMode);
    }

    [Fact]
    public void The_back_key_waits_for_a_character_that_is_being_made_and_asks_before_it_drops_an_edit()
    {
        App.SignIn();
        Main.CreateCharacter(CharacterType.Female);
        // Comes while the first character is still being made; Escape must not leave the screen
        // during that time either.
        Main.CreateCharacter(CharacterType.Male);
        Main.Escape();
        Assert.Equal(Mode.CharacterTypeSelection, Main.Mode);

        Host.StepUntil(() => Main.ModeIsModelPresetsSelection);
        // The editor is already shown but still loads, so this Escape is ignored. After
        // `App.Settle` the same key leaves at once, as nothing has been edited.
        Main.Escape();
        Assert.True(Main is { ModelEditor.IsLoading: true, ActiveBackdrop: false });

        App.Settle();
        Main.Escape();
        Assert.Equal((Mode.CharacterTypeSelection, Overlay.None), (Main.Mode, Main.ActiveOverlay));

        App.BeginCharacter();
        Main.ModelEditor!.Edited = true;
        Main.Escape();
        Assert.Equal((Overlay.ModelEditionsCancellation, "F00"), (Main.ActiveOverlay, Main.ModelEditor!.Context.ModelType));
        Main.ModelEditor.CancelEditions();
        Assert.Equal(Mode.CharacterTypeSelection, Main.Mode);
    }

    [Fact]
    public void Only_Home_and_the_editor_show_the_character_and_only_the_editor_keeps_to_a_column()
    {
        StartAtHome();
        Host.Resize(1200, 680);
        Main.EditSelectedModel();
        foreach (var mode in Enum.GetValues<Mode>().Except([Mode.Welcome, Mode.Home]))
        {
            Main.Mode = mode;
            Host.Step();
            // The modes in which the editor is shown, by their numeric values; they must be
            // adapted when the order of `Mode` changes.
            var isEditor = (int)mode is 5 or 8 or 9 or 17 or 18;
            var camera = App.Model.previewCameraController.Camera!;
            Assert.Equal(
                (mode, isEditor, isEditor, isEditor, isEditor),
                (Main.Mode, Main.IsCurrentModelActive, camera.Enabled, App.Model.previewLight.Enabled, Main.SafeAreaIsTall));
            Assert.Equal(true, typeof(MainViewModel).GetProperty($"ModeIs{mode}")!.GetValue(Main));
        }
    }

    [Fact]
    public void The_window_is_measured_in_canvas_units_and_a_frame_without_a_change_announces_nothing()
    {
        App.FinishLogin();
        Host.Resize(600, 1500);
        Host.Step();
        // The canvas is a third of the window here: 600 by 1500 becomes 200 by 500.
        Assert.Equal(new Vector2(200, 500), Vector2.Round(Main.Size));

        var announcements = 0;
        Main.PropertyChanged += (_, _) => announcements++;
        Host.Step(100);
        Assert.Equal(0, announcements);

        Main.SafeArea = new Rect(10, 48, 180, 180);
        // Insets are left, top, right and bottom: 10, 48, 200 - (10 + 180) = 10 and 500 - (48 +
        // 180) = 272.
        Assert.Equal((new Vector4(10, 48, 10, 272), true), (Vector4.Round(Main.SafeAreaInsets), Main.SafeAreaIsWide));
    }

    [Fact]
    public void The_camera_gets_the_area_of_a_screen_only_while_that_is_shown()
    {
        StartAtHome();
        // The size is remembered but has no effect until the colour picker is shown: the height
        // stays 1, becomes 0.25 with the push and returns to 1 with the pop.
        Main.SetColorPickerActionAreaSize(Main.Size.Y / 4);
        Assert.Equal(1, App.Model.scissor.Rect.Height, 0.01);

        Main.PushMode(Mode.ColorPicker);
        Assert.Equal(0.25, App.Model.scissor.Rect.Height, 0.01);
        Main.SetColorPickerActionAreaSize(Main.Size.Y / 2);
        Assert.Equal(0.5, App.Model.scissor.Rect.Height, 0.01);

        Main.PopMode();
        Assert.Equal(1, App.Model.scissor.Rect.Height, 0.01);
    }

    [Fact]
    public void A_second_toast_cuts_off_the_first()
    {
        App.FinishLogin();
        var toast = Main.Toast;
        toast.ShowWarningAndForget("First");
        Host.Step(150);
        toast.ShowAndForget("Second");
        Host.Step(120);

        // The warning's colours must be gone along with its text, and the animation must be in the
        // second toast's "Stay" state.
        Assert.Equal(("Second", White, Gray70), (toast.Message, toast.ForegroundColor, toast.BackgroundColor));
        Assert.Equal("Stay", toast.Animator!.GetState().Name);
    }
}
