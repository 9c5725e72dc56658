using Kelvo.Engine.Cameras;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.World;

/// <summary>Widens a virtual camera in a narrow window, so that it shows all that a wider frame does.</summary>
public sealed class WideFrameLens : Component, IUpdate
{
    /// <summary>A window like a slit would ask for an angle that no lens has.</summary>
    private const float MostWidening = 4;

    [Setting]
    public float FrameAspect { get; set; } = 16f / 9;

    /// <summary>The angle from the bottom to the top of the frame, in degrees.</summary>
    [Setting]
    public float FieldOfView { get; set; } = 40;

    void IUpdate.Update()
    {
        if (Owner.GetComponent<VirtualCamera>() is not { } camera)
            return;

        // Across an upright window a wide frame would make people tiny, so it narrows. It does so little by little, or the view
        // would leap while the window is resized.
        var frame = Math.Clamp(FrameAspect * camera.Aspect * camera.Aspect, MathF.Min(FrameAspect, 1), FrameAspect);
        var widening = Math.Clamp(frame / camera.Aspect, 1, MostWidening);
        camera.FieldOfView = MathUtil.WidenView(FieldOfView, widening);
    }
}
