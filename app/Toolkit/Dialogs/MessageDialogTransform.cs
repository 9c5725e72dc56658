using Kelvo.Engine;
using Kelvo.Engine.Markup;
using Kelvo.Engine.UI;
using static Kelvo.Engine.Markup.Binding;

namespace Kelvo.View;

/// <summary>A card with a message under its title; derived dialogs add the buttons.</summary>
public abstract class MessageDialogTransform : TitledClosableDialogTransform
{
    public static readonly BindableProperty<string?> DescriptionProperty =
        BindableProperty.Create<MessageDialogTransform, string?>(nameof(Description));

    protected MessageDialogTransform()
    {
        Message = new Text
        {
            Alignment = Alignment.MiddleCenter, Color = Color.Black, FontSize = 7, [Text.FontProperty] = Fonts.Regular,
            [Text.ContentProperty] = Bind(this, dialog => dialog.Description),
        };
        Build(BodyRow(new Element { Children = { Message } }));
    }

    public string? Description { get => GetValue(DescriptionProperty); set => SetValue(DescriptionProperty, value); }

    private protected Text Message { get; }
}

/// <summary>A message with a grey "OK" button.</summary>
public class AlertDialogTransform : MessageDialogTransform
{
    public AlertDialogTransform() => Build(ButtonRow(new DefaultTextButtonTransform { Text = "OK", OnClick = { OnClose } }));
}

/// <summary>A message with a blue "OK" button.</summary>
public class AlertPrimaryDialogTransform : MessageDialogTransform
{
    public AlertPrimaryDialogTransform() =>
        Build(ButtonRow(new PrimaryTextButtonTransform { Text = "OK", OnClick = { OnClose } }));
}
