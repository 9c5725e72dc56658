/*
 * Shows a message, a progress bar and a loading indicator while ShareUpload works. The bar follows
 * the selected receiver, which ReceiverViewModel.Send sets before it pushes the upload mode; the
 * binding relies on that order.
 */
namespace Kelvo.Main.View;

/// <summary>What is seen while the model is exported and uploaded for a receiver.</summary>
public sealed class ShareVRMUploadTransform : ColumnScreen
{
    public ShareVRMUploadTransform()
    {
        var message = new Label(Bind(main => main.Messages.Main.View.ShareVRMUploadTransform.Content), 6, Gray60)
        {
            Alignment = Alignment.UpperCenter, LineSpacing = 1.35f,
        };
        // Message and bar are anchored at 0.52 and 0.45 of the height, so in an area 100 units
        // high their anchors lie 7 apart.
        BuildColumn(new Element
        {
            Children =
            {
                new LayoutElement { FlexibleHeight = 1 },
                new Element
                {
                    X = Fill(), Y = Fixed(0, anchor: 0.52f),
                    Children = { new ContentSizeFitter { Vertical = ContentFit.Preferred }, message },
                },
                new ProgressBarTransform
                {
                    X = Fixed(84), Y = Fixed(0, anchor: 0.45f),
                    [ProgressBarTransform.ProgressProperty] = Bind(main => main.Share.SelectedReceiver!.VRMUploadProgress),
                },
                LoadingIndicatorTransform.InCorner(Gray60),
            },
        });
    }
}
