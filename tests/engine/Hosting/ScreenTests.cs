using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using SDL;

namespace Kelvo.Engine.Tests.Hosting;

public sealed class ScreenTests : IDisposable
{
    private readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData(380, 1000, 1, ScreenOrientation.Portrait, 144, 0, 0, 380, 1000)]
    [InlineData(1000, 680, 1, ScreenOrientation.Portrait, 144, 289, 0, 421, 680)]
    [InlineData(3000, 2000, 1, ScreenOrientation.Portrait, 216, 880, 0, 1240, 2000)]
    [InlineData(3000, 2040, 2, ScreenOrientation.Any, 432, 0, 0, 3000, 2040)]
    [InlineData(680, 1000, 1, ScreenOrientation.Landscape, 144, 0, 289, 680, 421)]
    public void A_phones_layout_fits_every_window(
        int width, int height, float scale, ScreenOrientation allowed, float density, int x, int y, int safeWidth, int safeHeight)
    {
        host.Resize(width, height, scale);
        Screen.AllowedOrientations = allowed;

        Assert.Equal(density, Screen.Density);
        Assert.Equal(new Rect(x, y, safeWidth, safeHeight), Screen.SafeArea);
        Assert.Equal(allowed == ScreenOrientation.Any ? ScreenOrientation.Landscape : allowed, Screen.Orientation);
    }

    [Fact]
    public void Input_arrives_in_order_before_the_updates_and_focus_only_when_it_changes()
    {
        var listener = new SceneObject("Listener").AddComponent<Listener>();
        host.Send(new TextEntered("a"), new MouseExited());
        host.SetFocus(true);
        host.SetFocus(false);
        host.Step(2);

        Assert.Equal([false, new TextEntered("a"), new MouseExited(), "update", "update"], listener.Heard);
    }

    [Fact]
    public void The_mouse_is_reported_in_pixels_from_the_bottom_left_on_a_dense_display()
    {
        var press = new SDL_MouseButtonEvent { button = 3, clicks = 2, x = 10, y = 40 };
        press.type = SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN;

        var input = Assert.IsType<MouseButtonChanged>(SdlInput.Translate(new SDL_Event { button = press }, pixelDensity: 2));

        Assert.Equal((MouseButton.Right, new Vector2(20, Screen.Height - 80), 2), (input.Button, input.Position, input.Clicks));
    }

    [Theory]
    [InlineData(1, 2)]
    [InlineData(120, 4)]
    public void A_click_that_the_window_manager_replays_counts_once_and_a_double_click_twice(ulong milliseconds, int expected)
    {
        var inputs = Enumerable.Range(0, 4).Select(i => new SDL_MouseButtonEvent
        {
            type = i % 2 == 0 ? SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN : SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP,
            down = i % 2 == 0,
            button = 1,
            clicks = (byte)(1 + i / 2),
            timestamp = (ulong)(i / 2) * milliseconds * 1_000_000,
        });

        Assert.Equal(expected, inputs.Count(input => SdlInput.Translate(new SDL_Event { button = input }, 1) is not null));
    }

    private sealed class Listener : Component, IUpdate
    {
        public List<object> Heard { get; } = [];

        public void Update() => Heard.Add("update");
        protected internal override void OnFocusChanged(bool hasFocus) => Heard.Add(hasFocus);
        protected override void OnEnabled() => RawInput.Received.AddListener(Heard.Add);
        protected override void OnDisabled() => RawInput.Received.RemoveListener(Heard.Add);
    }
}
