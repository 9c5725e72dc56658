/*
 * Builds the two message boxes, the toast and the upload banner, from one private constructor. The
 * factories supply what differs: animator, controller, coloured ground and text.
 */
namespace Kelvo.Main.View;

/// <summary>A box of text at the top of the safe area. Its animator shows and hides it, and clicks go through it.</summary>
public sealed class MessageTransform : Page<MainViewModel>
{
    /// <summary>
    /// Takes over the ground and text it is given: radius, alignment and plain text are set here,
    /// so both boxes share them and a factory's own values for these would be overwritten.
    /// </summary>
    private MessageTransform(string name, Binding animator, Binding controller, CornerRadius ground, Text text)
    {
        Name = name;
        this[FrameProperty] = Bind(main => main.SafeArea);
        ground.Radius = 4;
        text.Alignment = Alignment.MiddleCenter;
        // Markup in a message is shown as it is written, not interpreted.
        text.IsRich = false;
        Build(
            new VerticalLayoutGroup
            {
                Padding = new(20, 20, 20, 20), ChildAlignment = Alignment.UpperCenter,
                ExpandsWidth = false, ExpandsHeight = false,
            },
            new CanvasGroup { BlocksRaycasts = false },
            new AnimatorNode { [AnimatorNode.BodyProperty] = animator, [AnimatorNode.ControllerProperty] = controller },
            new Element
            {
                Name = "Foreground", IsActive = false,
                Children =
                {
                    new VerticalLayoutGroup
                    {
                        Padding = new(Left: 11, Right: 11, Top: 7, Bottom: 7), ExpandsWidth = false, ExpandsHeight = false,
                    },
                    ground,
                    new Element { Name = "Text", Children = { text } },
                },
            });
    }

    /// <summary>
    /// Message and both colours are bound, so each toast can bring its own.
    /// </summary>
    public static MessageTransform Toast() => new(
        "Toast", Bind(main => main.Toast.Animator), Bind(main => main.Resources.ToastAnimatorController),
        new CornerRadius { [CornerRadius.ColorProperty] = Bind(main => main.Toast.BackgroundColor) },
        new Label(Bind(main => main.Toast.Message), 7, White, Fonts.Bold)
        {
            [Text.ColorProperty] = Bind(main => main.Toast.ForegroundColor),
        });

    /// <summary>
    /// Colours are fixed here and the text comes from the translated messages; only the animator
    /// belongs to VRMUploadingMessage, which Logout hides.
    /// </summary>
    public static MessageTransform UploadBanner() => new(
        "UploadBanner", Bind(main => main.VRMUploadingMessage.Animator),
        Bind(main => main.Resources.VRMUploadingMessageAnimatorController),
        new CornerRadius { Color = Gray70 },
        new Label(Bind(main => main.Messages.Main.View.MainTransform.VRMUploadingMessage), 6, White, Fonts.Bold));
}
