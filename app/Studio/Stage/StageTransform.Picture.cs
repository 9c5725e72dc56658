using static Kelvo.Main.View.Studio.Stage.StageParts;

namespace Kelvo.Main.View.Studio.Stage;

// The camera's picture. It is the root's own graphic, so a gesture counts only where no layer lies over it.
public sealed partial class StageTransform
{
    private readonly RawImage picture = new()
    {
        Enabled = false, [RawImage.TextureProperty] = OfStage(stage => stage.CameraTargetTexture),
    };

    private MarkupNode[] CameraPicture() =>
    [
        new PixelSizeEmitterNode { OnSizeChange = { size => Stage.LastWindowSize = new Vector3(size, 0) } },
        picture,
        new TransformGestureNode
        {
            OnSetDelta = { delta => Stage.SetSwipe(delta) },
            OnSetPinch = { pinch => Stage.SetPinch(pinch) },
            OnSetPan = { delta => Stage.SetPan(delta) },
            OnTap = { OnTap },
        },
    ];

    /// <summary>A picture under the loading overlay would be drawn all the same.</summary>
    private void OnLoadingChanged()
    {
        picture.Enabled = !GetValue(IsBeingLoadedProperty);
        CloseAllDrawers();
    }

    private void OnTap(Vector2 screenPosition)
    {
        var point = Body!.ScreenToLocal(screenPosition) / Body.Size;
        if (!Stage.IsMultiplayMode)
            Stage.SelectPlacedVRM(point);
        else if (Stage.SelectPlayer(point))
        {
            logsDrawer.Close();
            OpenAlone(playerInfoDrawer);
        }
        else
            playerInfoDrawer.Close();

        if (Stage.ModeIsPhoto)
            Stage.FocusScreenSpace(point);
    }
}
