/*
 * Checks how buttons, toggles and sliders answer to input and to changes made in code: the tint or
 * animator state they show, the value they hold and what their Changed listeners hear. The tests
 * put elements under Root, drive them through Host with clicks, drags, keys and frames, then read
 * the result back. Pointer positions are in screen pixels while boxes are in canvas units, here
 * two pixels to a unit.
 */
using System.Text.Json;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.UI;
using static Kelvo.Testing.Elements;

namespace Kelvo.Engine.Tests.UI;

public sealed class ControlTests : UITest
{
    [Fact]
    public void A_tint_shows_at_once_when_a_control_appears_and_fades_afterwards()
    {
        var image = Solid();
        var button = new ButtonControl { TargetGraphic = image, Colors = new() { Disabled = Color.Black } };
        Child(Root, image, button);
        button.Interactable = false;
        Assert.Equal(Color.Black, image.Tint);

        // Once a frame has passed the control counts as shown, so the next change of tint fades;
        // three frames bring it halfway from black to white.
        Host.Step();
        button.Interactable = true;
        Host.Step(3);

        Assert.Equal(0.5f, image.Tint.R, 0.01f);
    }

    [Fact]
    public void An_animator_hears_each_state_also_when_its_controller_comes_late_or_the_page_comes_back()
    {
        var (button, animator, image) = (new ButtonControl { Transition = ControlTransition.Animation }, new Animator(), Solid());
        var rect = Child(Root, button, image, animator);
        var names = Enum.GetNames<ControlState>();
        // A state is entered by the trigger of its own name, and its clip sets red to its index
        // over four, so the red on screen tells which state was heard last.
        var controller = AnimatorController.Parse("Button", JsonSerializer.Serialize(new
        {
            parameters = names.ToDictionary(name => name, _ => "trigger"),
            layers = new[]
            {
                new
                {
                    states = names.Select((name, i) => new { name, clip = ClipThatSetsRed(i / 4f) }),
                    transitions = names.Select(name => new { to = name, when = new[] { name } }),
                },
            },
        }));
        (Action Act, ControlState Seen)[] steps =
        [
            (() => (button.Interactable, animator.Controller) = (false, controller), ControlState.Disabled),
            (() => (rect.Owner.IsActive, image.Color, rect.Owner.IsActive) = (false, Color.Black, true), ControlState.Disabled),
            (() => button.Interactable = true, ControlState.Normal),
            (() => Host.Send(new MouseButtonChanged(MouseButton.Left, IsDown: true, rect.WorldArea.Center)),
                ControlState.Pressed),
            (() => Host.Send(new MouseButtonChanged(MouseButton.Left, IsDown: false, rect.WorldArea.Center)),
                ControlState.Highlighted),
            (() => Host.Send(new MouseExited()), ControlState.Normal),
        ];

        // The steps build on one another. The first disables the button before it hands over the
        // controller, and the second blackens the image while it is hidden, so Disabled has to
        // reach the animator again in both.
        foreach (var (act, seen) in steps)
        {
            act();
            Host.Step();
            Assert.Equal((int)seen / 4f, image.Color.R);
        }

        static object ClipThatSetsRed(float red) =>
            new { length = 0.1f, tracks = new Dictionary<string, float[][]> { [":Graphic.Color.R"] = [[0, red]] } };
    }

    [Fact]
    public void A_toggle_that_its_listener_switches_back_ends_up_on_and_marked()
    {
        var (mark, heard) = (Solid(), new List<bool>());
        var toggle = new ToggleControl { IsOn = true, Mark = mark };
        Child(Root, mark, toggle);
        toggle.Changed.AddListener(heard.Add);
        Host.Click(toggle.Rect);
        Host.Step(10);
        Assert.Equal(0, mark.Tint.A);

        toggle.IsOn = true;
        toggle.Changed.AddListener(_ => toggle.IsOn = true);
        // The first listener notes false, then the second sets true, which is noted within the
        // same click. Setting true once more changes nothing, and that ends the recursion.
        Host.Click(toggle.Rect);
        Host.Step(10);

        Assert.Equal([false, true, false, true], heard);
        Assert.Equal((true, 1), (toggle.IsOn, mark.Tint.A));
    }

    [Theory]
    [InlineData(TrackDirection.LeftToRight, -0.5f, 0, 0, 25, 100)]
    [InlineData(TrackDirection.RightToLeft, 0.5f, 25, 0, 75, 100)]
    [InlineData(TrackDirection.BottomToTop, 0.2f, 0, 0, 100, 60)]
    [InlineData(TrackDirection.TopToBottom, -0.2f, 0, 60, 100, 40)]
    public void A_press_on_the_track_sets_the_value_and_the_fill(
        TrackDirection direction, float value, float x, float y, float width, float height)
    {
        // Max is 1 by default, so the range is 2 wide. The press is a quarter along and 0.6 up:
        // LeftToRight gives -1 + 0.25 * 2 = -0.5, and TopToBottom counts 0.4 from the top and
        // gives -0.2.
        var slider = new SliderControl { Direction = direction, Min = -1 };
        slider.Fill = Child(Box(Root, 0, 0, 100, 100, slider, Solid())).Fill();

        Host.Click(new Vector2(50, 120));

        Assert.Equal(value, slider.Value, 1e-5f);
        AssertRect(new Rect(x, y, width, height), PlaceOf(slider.Fill));
    }

    [Fact]
    public void A_handle_taken_at_its_edge_does_not_jump_and_only_the_user_is_heard()
    {
        var (slider, heard) = (new SliderControl(), new List<float>());
        // 5 lies above the default Max, yet it is the value in force once Max is 10, and neither
        // step is heard.
        slider.SetSilently(5);
        slider.Changed.AddListener(heard.Add);
        slider.Max = 10;
        slider.Handle = Child(Box(Root, 0, 0, 100, 10, slider)).Fix(Axis.X, 10).Span(Axis.Y);
        Child(slider.Handle, Solid()).Fill(-3);

        // The handle's centre is at pixel 100 and its graphic reaches to 116, so 114 grips it off
        // centre. Twenty of the 200 pixels are worth 1, hence 6; the next drag would reach 18.5
        // and stops at 10; Left takes off 0.5.
        Host.Drag(new(114, 10), new(134, 10), frames: 1);
        Host.Drag(new(120, 10), new(370, 300), frames: 1);
        Host.Press(Key.Tab);
        Host.Press(Key.Left);

        Assert.Equal([6, 10, 9.5f], heard.Select(value => MathF.Round(value, 3)));
    }
}
