/*
 * Keeps the choice between left eye, right eye and both as one field, from which the flags and
 * text colours of the tabs are computed, so two tabs can never be on together.
 */
namespace Kelvo.Main.ModelEditor.EyeColorSet;

// Which eye a single colour goes to. The three flags are radio buttons: writing false does nothing.
public sealed partial class EyeColorSetCollectionViewModel
{
    private EditMode mode = EditMode.Left;

    private enum EditMode
    {
        Left,
        Right,
        Bulk,
    }

    public bool IsLeftEyeEditEnabled { get => mode == EditMode.Left; set => WriteMode(EditMode.Left, value); }

    public bool IsRightEyeEditEnabled { get => mode == EditMode.Right; set => WriteMode(EditMode.Right, value); }

    public bool IsBulkEditEnabled { get => mode == EditMode.Bulk; set => WriteMode(EditMode.Bulk, value); }

    public Color LeftEyeTextColor => GetTextColor(IsLeftEyeEditEnabled);

    public Color RightEyeTextColor => GetTextColor(IsRightEyeEditEnabled);

    public Color BulkEditTextColor => GetTextColor(IsBulkEditEnabled);

    public static Color GetTextColor(bool enabled) => enabled ? OrvaneBlue : new TextMediumEmphasis { Destination = White };

    /// <summary>
    /// With Left on, writing true to Right changes the mode and announces all six properties. If
    /// the left toggle answers by writing false, that is ignored, and so is a repeated true, which
    /// ends the exchange.
    /// </summary>
    private void WriteMode(EditMode written, bool isOn)
    {
        if (!isOn || mode == written)
            return;

        // Must come before the announcements, because listeners read the flags again when they
        // hear them.
        mode = written;
        OnPropertyChanged(nameof(IsLeftEyeEditEnabled));
        OnPropertyChanged(nameof(IsRightEyeEditEnabled));
        OnPropertyChanged(nameof(IsBulkEditEnabled));
        OnPropertyChanged(nameof(LeftEyeTextColor));
        OnPropertyChanged(nameof(RightEyeTextColor));
        OnPropertyChanged(nameof(BulkEditTextColor));
    }
}
