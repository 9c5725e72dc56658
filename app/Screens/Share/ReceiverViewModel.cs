using Kelvo.Util;

namespace Kelvo.Main.Share.Receiver;

/// <summary>A row of the share sheet, and what a click on it sets off.</summary>
public sealed class ReceiverViewModel(MainViewModel main, MainModel mainModel, ReceiverModel receiver) : ViewModel(main.Resources)
{
    public Sprite? Image => receiver.image;

    public string Name => receiver.name;

    /// <summary>How far this receiver's last upload has come, 0 to 1.</summary>
    public float VRMUploadProgress { get; set => Set(ref field, value); }

    /// <summary>While an upload runs, this only shows it again: a second one would post the same character twice.</summary>
    public void Send()
    {
        var isIdle = !main.Share.IsSending;
        if (isIdle)
        {
            main.Share.SelectedReceiver = this;
            VRMUploadProgress = 0;
        }

        if (receiver.type == ReceiverType.Broadcast)
        {
            main.OpenSitePage(receiver.url!);
            main.ActiveOverlay = Overlay.None;
            AnalyticsUtil.LogUploadToKelvoHubEvent(receiver.type, receiver.id, null, null);
            return;
        }

        if (!main.ModeIsShareVRMUpload)
            main.PushMode(Mode.ShareVRMUpload);

        main.ActiveOverlay = Overlay.None;
        if (!isIdle)
            return;

        main.Share.LastUpload = new ShareUpload(main, mainModel, receiver, progress => VRMUploadProgress = progress);
        main.Share.LastUpload.Start();
    }
}
