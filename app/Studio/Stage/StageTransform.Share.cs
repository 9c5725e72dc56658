/*
 * Fetches a link to the current room from its world and shares it. Without a world, or a room
 * whose region and name are known, it fails at once; success and failure both end in
 * CloseShareDialog.
 */
using Kelvo.Main.Studio.StageType.WorldType;
using Kelvo.Util;

namespace Kelvo.Main.View.Studio.Stage;

// The invitation to a room. Its link comes some frames after the click, and the connection may be lost meanwhile.
public sealed partial class StageTransform
{
    private const string ShareFailedText = "失敗しました。";

    private void OnClickShareConfirmation()
    {
        if (Model.Studio.SelectedStageType is not WorldTypeViewModel world
            || Stage.Room is not { Region: { } region, RoomName: { } roomName, Settings.AppVersion: var version })
        {
            OnShareFailed();
            return;
        }

        world.GetShareUriString(region, roomName, version, link =>
        {
            Util.Share.ShareText(link);
            CloseShareDialog();
            AnalyticsUtil.LogSendShareUriEvent(region, roomName, version);
        }, _ => OnShareFailed());
    }

    private void OnShareFailed()
    {
        Model.Toast.ShowWarningAndForget(ShareFailedText);
        CloseShareDialog();
    }

    private void CloseShareDialog()
    {
        // The reconnect dialog may have taken this one's place by now, and closing blindly would
        // remove that offer.
        if (Stage.ShowShareConfirmation)
            Stage.CloseDialogs();
    }
}
