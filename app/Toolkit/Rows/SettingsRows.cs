using System.Globalization;
using Kelvo.Engine.Hosting;
using static Kelvo.View.ListRows;

namespace Kelvo.Main.View;

/// <summary>A row of a list of settings. It is as wide as its page makes it, so the page keeps it within the safe area.</summary>
public abstract class SettingsRowTransform : Page<MainViewModel>
{
    public static readonly BindableProperty<string?> LabelProperty =
        PropertiesOf<SettingsRowTransform>.Declare<string?>(nameof(Label));

    public string? Label { get => GetValue(LabelProperty); set => SetValue(LabelProperty, value); }

    protected Element LabelCell() => Title(Bind(this, row => row.Label));
}

/// <summary>A row that shows a value at its right end.</summary>
public abstract class SettingsValueRowTransform : SettingsRowTransform
{
    public static readonly BindableProperty<string?> ValueProperty =
        PropertiesOf<SettingsValueRowTransform>.Declare<string?>(nameof(Value));

    public string? Value { get => GetValue(ValueProperty); set => SetValue(ValueProperty, value); }

    protected Element ValueCell() => Detail(Bind(this, row => row.Value));
}

/// <summary>A row that leads somewhere.</summary>
public sealed class SettingsButtonTransform : SettingsValueRowTransform
{
    public SettingsButtonTransform() => Build([.. Ruled(LabelCell(), ValueCell(), Chevron()), .. Pressable(OnClick.Invoke)]);

    public Signal OnClick { get; } = new();
}

/// <summary>The last row of an action sheet, which closes it.</summary>
public sealed class SettingsActionSheetCancelButtonTransform : SettingsRowTransform
{
    public SettingsActionSheetCancelButtonTransform() =>
        Build([new VerticalLayoutGroup(), Cells(bottom: 5, LabelCell()), .. Pressable(OnClick.Invoke)]);

    public Signal OnClick { get; } = new();
}

/// <summary>A row whose value goes to the clipboard when the row is pressed and held.</summary>
public sealed class SettingsCopyableTextTransform : SettingsValueRowTransform
{
    public SettingsCopyableTextTransform() => Build(
    [
        new PointerHoldEventEmitterNode { OnPointerHold = { _ => Copy() } },
        new Image { Color = Color.Clear },
        .. Ruled(LabelCell(), ValueCell()),
    ]);

    private void Copy()
    {
        Clipboard.Text = Value ?? "";
        var format = Model.Messages.Main.View.SettingsCopyableTextTransform.Copied;
        Model.Toast.ShowAndForget(string.Format(CultureInfo.CurrentCulture, format, Label));
    }
}
