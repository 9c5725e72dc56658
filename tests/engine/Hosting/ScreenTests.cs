/*
 * Checks what the host tells a game about its window and its input: density, safe area and
 * orientation after a resize, the order of events within a frame, and the translation of SDL's
 * mouse events. The duplicate button reports of X11 are tested on X11ClickEchoes alone, by a first
 * report that sets its state and a second that is judged.
 */
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using SDL;

namespace Kelvo.Engine.Tests.Hosting;

public sealed class ScreenTests : IDisposable
{
    private readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    /// <summary>
    /// A window too wide for portrait gets a centred strip 0.62 times as wide as it is high: 680
    /// high gives 421 wide, starting at (1000 - 421) / 2, cut to 289. Landscape does the same with
    /// the axes exchanged.
    /// </summary>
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

        // The first SetFocus changes nothing and is not heard. The loss of focus comes ahead of
        // the input, though it was set later.
        Assert.Equal([false, new TextEntered("a"), new MouseExited(), "update", "update"], listener.Heard);
    }

    [Fact]
    public void The_mouse_is_reported_in_pixels_from_the_bottom_left_on_a_dense_display()
    {
        var press = new SDL_MouseButtonEvent { button = 3, clicks = 2, x = 10, y = 40 };
        // SDL_Event is a union whose members all begin with the type, so the type has to be set in
        // the event that is stored.
        press.type = SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN;

        var input = Assert.IsType<MouseButtonChanged>(SdlInput.Translate(new SDL_Event { button = press }, pixelDensity: 2));

        Assert.Equal((MouseButton.Right, new Vector2(20, Screen.Height - 80), 2), (input.Button, input.Position, input.Clicks));
    }

    /// <summary>
    /// The first call is mouse 4 telling of a click at time 1000. Another device's report is an
    /// echo if it names that mouse and is no later than that. Times wrap around, so uint.MaxValue
    /// counts as shortly before 1000, while 1001 is new. A click told without focus does not count.
    /// </summary>
    [Theory]
    [InlineData(4, 4, 1000u, false)]
    [InlineData(2, 4, 1000u, true)]
    [InlineData(2, 4, 990u, true)]
    [InlineData(2, 4, uint.MaxValue, true)]
    [InlineData(2, 4, 1001u, false)]
    [InlineData(2, 5, 1000u, false)]
    [InlineData(2, 4, 1000u, false, false)]
    public void The_pointers_report_of_a_button_counts_only_where_the_mouse_has_not_told(
        int device, int mouse, uint time, bool isEcho, bool hadFocus = true)
    {
        var echoes = new X11ClickEchoes();
        echoes.IsEcho(device: 4, mouse: 4, time: 1000, hadFocus);

        Assert.Equal(isEcho, echoes.IsEcho(device, mouse, time, hasFocus: true));
    }

    private sealed class Listener : Component, IUpdate
    {
        public List<object> Heard { get; } = [];

        public void Update() => Heard.Add("update");
        protected internal override void OnFocusChanged(bool hasFocus) => Heard.Add(hasFocus);
        protected override void OnEnabled() => RawInput.Received.AddListener(Heard.Add);
        /// <summary>
        /// Heard.Add makes a new delegate here, which still equals the added one as both have the
        /// same list and method.
        /// </summary>
        protected override void OnDisabled() => RawInput.Received.RemoveListener(Heard.Add);
    }
}
