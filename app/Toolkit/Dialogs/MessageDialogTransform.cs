using static Kelvo.Engine.Markup.PropertiesOf<Kelvo.View.MessageDialogTransform>;

namespace Kelvo.View;

/// <summary>A card with a message under its title; derived dialogs add the buttons.</summary>
public abstract class MessageDialogTransform : TitledClosableDialogTransform
{
    public static readonly BindableProperty<string?> DescriptionProperty = Declare<string?>(nameof(Description));

    protected MessageDialogTransform()
    {
        Message = new Label(Bind(this, dialog => dialog.Description), 7, Color.Black) { Alignment = Alignment.MiddleCenter };
        Build(BodyRow(new Element { Children = { Message } }));
    }

    public string? Description { get => GetValue(DescriptionProperty); set => SetValue(DescriptionProperty, value); }

    private protected Text Message { get; }

    /// <summary>For a title that says it all: an empty message would still take a line.</summary>
    public void HideMessage() => Message.Parent!.IsActive = false;
}

/// <summary>A message with a grey "OK" button.</summary>
public class AlertDialogTransform : MessageDialogTransform
{
    public AlertDialogTransform() =>
        Build(ButtonRow(new DefaultTextButtonTransform { Name = "OK", Text = "OK", IsFirstFocus = true, OnClick = { OnClose } }));
}

/// <summary>A message with a blue "OK" button.</summary>
public class AlertPrimaryDialogTransform : MessageDialogTransform
{
    public AlertPrimaryDialogTransform() =>
        Build(ButtonRow(new PrimaryTextButtonTransform { Name = "OK", Text = "OK", IsFirstFocus = true, OnClick = { OnClose } }));
}
