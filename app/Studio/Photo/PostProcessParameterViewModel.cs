using Kelvo.Studio.PostProcessing;

namespace Kelvo.Main.Studio.Stage.PostProcessParameter;

/// <summary>One slider of the photo drawer. Its value lives in the stage's profile, not here.</summary>
public sealed class PostProcessParameterViewModel(
    PhotoViewModel photo, ICustomParameter parameter, string label, string icon, bool isBidirectional)
    : ViewModel(photo.Resources)
{
    public PhotoViewModel Photo { get; } = photo;

    /// <summary>A glyph of the icon font.</summary>
    public string Icon => icon;

    public string Label => label;

    /// <summary>Whether the slider changes nothing at its middle, rather than at its start.</summary>
    public bool Bidirectional => isBidirectional;

    /// <summary>From 0 to 1.</summary>
    public float Parameter
    {
        get => parameter.Parameter;
        set
        {
            parameter.Parameter = value;
            UpdateParameter();
        }
    }

    public bool IsCustomValue => !parameter.IsDefaultValue;

    public void UpdateParameter() =>
        Announce(nameof(UpdateParameter), nameof(Parameter), nameof(IsCustomValue));
}
