using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.UI;

namespace Kelvo.Studio.Player;

/// <summary>What a stage offers to its stick and its jump button, and so to the keys.</summary>
public interface IPlayerControls
{
    /// <summary>While this is false the keys count as released.</summary>
    bool IsInteractable => true;

    /// <param name="value">The stick, in X and Y.</param>
    void Move(Vector3 value);

    void Jump(bool value);
}

/// <summary>Lets W A S D and the arrows stand in for the stick, and Space for the jump button.</summary>
public sealed class StandAloneDebugInput : Component, IUpdate
{
    private readonly HashSet<Key> held = [];
    private bool isMoving;
    private bool isJumping;

    /// <summary>The nearest at or above the player's object, until another is set.</summary>
    public IPlayerControls? controller { get => field ??= Owner.GetComponentInParents<IPlayerControls>(); set; }

    private bool IsListening =>
        controller is { IsInteractable: true } && Owner.GetComponent<PlayerCore>()!.VRMObject is not null
        && Focus.Current is not TextField && !KeyBlocker.IsAnyShown;

    /// <summary>Reports in every frame of a walk, since the way follows the camera.</summary>
    void IUpdate.Update()
    {
        if (!IsListening)
            held.Clear();

        var stick = new Vector3(Axis(Key.D, Key.Right) - Axis(Key.A, Key.Left), Axis(Key.W, Key.Up) - Axis(Key.S, Key.Down), 0);
        if (stick != Vector3.Zero || isMoving)
            controller!.Move(MathUtil.Normalize(stick));

        isMoving = stick != Vector3.Zero;
        ReportJump();
    }

    protected override void OnEnabled() => RawInput.Received.AddListener(Receive);

    protected override void OnDisabled()
    {
        RawInput.Received.RemoveListener(Receive);
        held.Clear();

        // The stage may be going too, and is not told.
        if (Owner.GetComponent<PlayerController>() is not { } player)
            return;

        player.MoveDirection = Vector3.Zero;
        player.Jump = false;
        isMoving = false;
        isJumping = false;
    }

    protected override void OnFocusChanged(bool hasFocus) => held.Clear();

    private float Axis(Key letter, Key arrow) => held.Contains(letter) || held.Contains(arrow) ? 1 : 0;

    private void Receive(InputEvent input)
    {
        if (input is not KeyChanged { IsRepeat: false } change)
            return;

        if (change.IsDown && IsListening && !IsTaken(change))
            held.Add(change.Key);
        else
            held.Remove(change.Key);

        // Whoever walks off has done with the buttons, and no other key would give Space back to jumping.
        if (held.Contains(change.Key) && IsLetter(change.Key))
            Focus.Set(null);

        // A tap may begin and end within one frame.
        ReportJump();
    }

    /// <summary>After a Tab, Space and the arrows work the control that shows the focus.</summary>
    private static bool IsTaken(KeyChanged press) =>
        (press.Modifiers & (KeyModifiers.Control | KeyModifiers.Alt)) != 0
        || (Focus.IsVisible && Focus.Current is not null && !IsLetter(press.Key));

    private static bool IsLetter(Key key) => key is Key.W or Key.A or Key.S or Key.D;

    private void ReportJump()
    {
        if (held.Contains(Key.Space) == isJumping)
            return;

        isJumping = !isJumping;
        controller!.Jump(isJumping);
    }
}
