/*
 * Shows the policy text in a scroll view whose height follows both the text and the window, above
 * a link and the OK button. Two inputs feed FitText: the resize event of the text, kept in
 * textHeight, and the safe area height bound to RoomProperty. OK records the consent, clears the
 * overlay and then lets the view model go on with what was waiting.
 */
using static Kelvo.Engine.Markup.PropertiesOf<Kelvo.Main.View.PrivacyPolicyTransform>;
using static Kelvo.Main.View.DialogParts;

namespace Kelvo.Main.View;

/// <summary>
/// Shows what has changed in the privacy policy. "OK" is the only way out, so a text too long for the window scrolls.
/// </summary>
public sealed class PrivacyPolicyTransform : TitledClosableDialogTransform
{
    /// <summary>Title, link and button, and a margin above and below the card.</summary>
    private const float HeightAroundText = 110;

    /// <summary>
    /// The callback refits the text whenever the bound height changes, for example when the device
    /// is turned.
    /// </summary>
    private static readonly BindableProperty<float> RoomProperty = Declare("Room", 0f, dialog => dialog.FitText());

    private readonly LayoutElement viewSize = new();
    private float textHeight;

    public PrivacyPolicyTransform()
    {
        ShowCloseButton = false;
        this[TitleProperty] = MainTransform.Words(texts => texts.PrivacyPolicyConfirmation.Title);
        this[RoomProperty] = Bind<MainViewModel>(main => main.SafeArea.Height);
        Build(PolicyText(), Column(
            top: 4, bottom: 9, spacing: 6,
            Link("Privacy", Bind<MainViewModel>(main => main.Messages.Common.PrivacyPolicy), () => Model.ShowPrivacyPolicy()),
            new PrimaryTextButtonTransform { Name = "OK", Text = "OK", OnClick = { OnConfirmPrivacyPolicy } }));
    }

    private MainViewModel Model => ContextAs<MainViewModel>();

    private Element PolicyText()
    {
        var scroll = new ScrollRect { Horizontal = false, Movement = ScrollMovement.Clamped };
        var text = Column(
            top: 4, bottom: 0, spacing: 0,
            Paragraph(Bind<MainViewModel>(main => main.LatestPrivacyPolicyUpdateText), 6),
            new ContentSizeFitter { Vertical = ContentFit.Preferred },
            new DimensionChangeEventEmitterNode { OnDimensionChange = { OnTextResized } });
        text.X = Fill();
        text.Y = Fixed(0, anchor: 1, pivot: 1);
        // The scroll view needs the text as its content, but both are siblings in the tree, so
        // they are linked by a binding.
        text[BodyProperty] = Bind(scroll, view => view.Content);
        return new Element
        {
            Name = "Policy",
            Children = { scroll, viewSize, new RectMask(), new Image { Color = Color.Clear }, text, ScrollLists.Bar(scroll) },
        };
    }

    private void OnTextResized(UIRect text)
    {
        textHeight = text.Size.Y;
        FitText();
    }

    /// <summary>
    /// With a room of 400, a text of 120 gets 120, while one of 300 gets 400 - 110 = 290 and
    /// scrolls.
    /// </summary>
    private void FitText() => viewSize.PreferredHeight = MathF.Min(textHeight, GetValue(RoomProperty) - HeightAroundText);

    private void OnConfirmPrivacyPolicy()
    {
        Model.AgreePrivacyPolicy();
        // The overlay is cleared before the two updates, since an overlay opened by them would
        // otherwise be wiped out. It is set directly, without the check in OnCloseOverlay.
        Model.ActiveOverlay = Overlay.None;
        Model.UpdateWorldInvitationOverlay();
        Model.UpdateARLaunch();
    }
}
