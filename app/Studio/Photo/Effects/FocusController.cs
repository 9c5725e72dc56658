using Kelvo.Engine.Drawing;
using Kelvo.Engine.PostProcessing;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.PostProcessing;

namespace Kelvo.Studio;

/// <summary>Keeps a stage camera's depth of field focused on a point of the world, or at the distance that was tapped.</summary>
public sealed class FocusController : Component
{
    private readonly DepthOfField lens = new();
    private PostProcessVolume? volume;
    private bool isTapWaiting;
    private RenderTexture? tappedView;

    /// <summary>The point that is sharp unless the user has tapped another.</summary>
    public Vector3 FocusPoint { get; set; }

    [Setting]
    public Camera? Camera { get => field.OrNull(); set; }

    /// <summary>Begins to steer the focus; the profile decides whether anything is blurred, and how much.</summary>
    public void Initialize()
    {
        if (volume is not null)
            return;

        var camera = Camera ?? throw new InvalidOperationException($"{this} has no camera.");
        volume = PostProcessVolume.Create(Owner, priority: 0, new PostProcessProfile(lens));
        camera.BeforeRender.AddListener(Focus);
    }

    /// <summary>Focuses at what is seen at a point that runs from 0 to 1 across the view, counted from the bottom left.</summary>
    public void FocusScreenSpace(Vector2 coord)
    {
        lens.useFocusCoord.Override(true);
        lens.focusCoord.Override(coord);
        isTapWaiting = true;
        tappedView = Camera?.Target;
    }

    public void RevertFocusCoord() => lens.useFocusCoord.Override(false);

    /// <param name="focalLength">In millimetres.</param>
    public void SetFocalLength(float focalLength) => lens.focalLength.Override(focalLength);

    protected override void OnDestroyed()
    {
        Camera?.BeforeRender.RemoveListener(Focus);
        volume?.Owner.Destroy();
    }

    /// <summary>Runs for each drawing. Only the view measures a tap: a photo or a tile shows something else there.</summary>
    private void Focus()
    {
        var isView = tappedView.OrNull() is not { } view || Camera?.Target == view;
        lens.focusThisFrame.Override(isView && isTapWaiting && lens.useFocusCoord);
        if (isView)
            isTapWaiting = false;

        if (!lens.useFocusCoord && Camera is { } camera)
            lens.focusDistance.Override(DepthOfFocusPoint(camera.Transform));
    }

    /// <summary>
    /// A lens is sharp on a plane, so a subject near the picture's edge needs a nearer focus than its distance. One that is
    /// out of sight must not pull the focus into the camera.
    /// </summary>
    private float DepthOfFocusPoint(SceneTransform camera)
    {
        var way = FocusPoint - camera.Position;
        return MathF.Max(Vector3.Dot(way, camera.Forward), way.Length() / 2);
    }
}
