/*
 * Sends keys to the host and checks what StandAloneDebugInput makes of them. The test class is
 * itself the controller: the constructor puts it in place of the real one, and its Move and Jump
 * write into calls, which each test compares in order. Input is handled in frames, so keys sent
 * before a step take effect in that step.
 */
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.Player;

namespace Kelvo.Tests;

public sealed class KeyTests : PlayerTest, IPlayerControls
{
    private readonly List<string> calls = [];

    public KeyTests()
    {
        Wear();
        Player.Owner.GetComponent<StandAloneDebugInput>()!.controller = this;
    }

    public bool IsInteractable { get; private set; } = true;

    /// <summary>
    /// Rounded to one decimal, so a diagonal reads "-0.7,0.7". The comma also tells moves from
    /// jumps where a test filters the calls.
    /// </summary>
    void IPlayerControls.Move(Vector3 value) => calls.Add($"{value.X:0.#},{value.Y:0.#}");

    void IPlayerControls.Jump(bool value) => calls.Add(value ? "jump" : "land");

    /// <summary>
    /// Letters and arrows add up to one direction of length 1 at most: A with Up gives 0.7 on each
    /// axis, and D with Right stays 1 rather than 2.
    /// </summary>
    [Theory]
    [InlineData("0,1", Key.W)]
    [InlineData("0,-1", Key.Down)]
    [InlineData("-0.7,0.7", Key.A, Key.Up)]
    [InlineData("1,0", Key.D, Key.Right)]
    public void Held_keys_report_in_every_frame_and_their_release_once(string stick, params Key[] keys)
    {
        Host.Send([.. keys.Select(key => new KeyChanged(key, IsDown: true))]);
        Host.Step(2);
        Host.Send([.. keys.Select(key => new KeyChanged(key, IsDown: false))]);
        // Five frames pass after the release, but only one "0,0" may come.
        Host.Step(5);

        Assert.Equal([stick, stick, "0,0"], calls);
    }

    [Fact]
    public void Even_the_shortest_tap_on_space_jumps_and_lets_go()
    {
        // Press and release arrive before the same frame, so reading only the final state of the
        // key would miss the tap.
        Host.Send(new KeyChanged(Key.Space, true), new KeyChanged(Key.Space, false));
        Host.Step(3);

        Assert.Equal(["jump", "land"], calls);
    }

    [Fact]
    public void After_a_tab_space_presses_the_button_until_the_player_walks_off()
    {
        var button = UIRect.Create("Button", UICanvas.Create().Rect).Owner.AddComponent<ButtonControl>();
        button.Clicked.AddListener(() => calls.Add("click"));
        Host.Step();

        // Tab moves the focus to the button, which takes the first Space as a click. W gives the
        // focus up, so the second Space jumps.
        foreach (var key in (Key[])[Key.Tab, Key.Space, Key.W, Key.Space])
            Host.Press(key);

        Assert.Equal(["click", "jump", "land"], calls.Where(call => !call.Contains(',')));
    }

    [Theory]
    [InlineData("field")]
    [InlineData("window")]
    [InlineData("stage")]
    public void Keys_count_as_released_when_the_keyboard_goes_elsewhere(string cause)
    {
        Host.Send(new KeyChanged(Key.W, true), new KeyChanged(Key.Space, true));
        Host.Step();
        IsInteractable = cause != "stage";
        Host.SetFocus(cause != "window");
        if (cause == "field")
            Focus.Set(new SceneObject("Field", new UIRect()).AddComponent<TextField>());

        Host.Step();
        // Keys pressed while a field has the focus or the stage is not interactable must add no
        // calls. A window without focus gets no keys, so none are sent in that case.
        if (cause != "window")
            Host.Send(new KeyChanged(Key.A, true), new KeyChanged(Key.Space, true));

        Host.Step(3);
        Assert.Equal(["jump", "0,1", "0,0", "land"], calls);
    }
}
