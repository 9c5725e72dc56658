using Kelvo.Engine.Cameras;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.World;

/// <summary>
/// Widens the virtual camera of a photo spot in a narrow window, where the wide frame shows only a band of the view. The
/// photo is then composed alike in any window.
/// </summary>
public sealed class WideFrameLens : Component, IUpdate
{
    private const float FrameAspect = 16f / 9;

    /// <summary>A window like a slit would ask for an angle that no lens has.</summary>
    private const float MostWidening = 4;

    /// <summary>The angle from the bottom to the top of the photo, in degrees.</summary>
    [Setting]
    public float FieldOfView { get; set; } = 40;

    void IUpdate.Update()
    {
        if (Owner.GetComponent<VirtualCamera>() is not { } camera)
            return;

        var widening = Math.Clamp(FrameAspect / camera.Aspect, 1, MostWidening);
        camera.FieldOfView = 360 * float.AtanPi(float.TanPi(FieldOfView / 360) * widening);
    }
}
