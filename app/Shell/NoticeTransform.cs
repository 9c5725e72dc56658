namespace Kelvo.Main.View;

/// <summary>The card of a notice, over a backdrop that takes all clicks. It needs no root view, which may never come.</summary>
public sealed class NoticeTransform : Page<NoticeViewModel>
{
    public NoticeTransform()
    {
        Name = "Notice";
        X = Fill();
        Y = Fill();
        this[IsActiveProperty] = Bind(notice => notice.IsShown);
        Build(
            new Image { Color = new Color(0, 0, 0, 0.4f) },
            new ComponentNode<UI.KeyBlocker>(),
            new AlertPrimaryDialogTransform
            {
                ShowCloseButton = false,
                [TitledClosableDialogTransform.TitleProperty] = Bind(notice => notice.Title),
                [MessageDialogTransform.DescriptionProperty] = Bind(notice => notice.Text),
                OnClose = { () => Model.Close() },
            });
    }
}
