using Kelvo.Engine.Scenes;
using Kelvo.UI;

namespace Kelvo.Studio.World.TimeLine;

/// <summary>
/// Hides the canvas on its object while a dialog, the tutorial or the loading overlay covers the stage. A world's own canvas
/// is drawn after the whole stage screen, and would lie on top of them.
/// </summary>
public sealed class HiddenWhileCovered : Component, ILateUpdate
{
    void ILateUpdate.LateUpdate() => Owner.GetComponent<UICanvas>()?.Enabled = !KeyBlocker.IsAnyShown;
}
