using Kelvo.Events;

namespace Kelvo.Studio.UI.Controller.View;

/// <summary>Makes its element the base of a <see cref="Controller.JoyStick"/>, and the first child element the stick.</summary>
public sealed class JoyStick : ControlNode<Controller.JoyStick>
{
    public Vector3Event OnStickTilt { get; } = new();

    protected override void Initialize()
    {
        base.Initialize();
        Body!.OnStickTilt = OnStickTilt;
    }
}
