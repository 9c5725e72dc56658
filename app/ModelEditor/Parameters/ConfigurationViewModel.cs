/*
 * Builds the list of two-sided sliders for eyebrows or irises, each tied to a pair of opposed
 * weights on one worn group. A static factory picks the names and weight keys, and the private
 * constructor turns each row into a CombinedBoneTransformParameterViewModel. The list is fixed
 * from then on; Update only makes the existing sliders follow the document.
 */
using KelvoCore.Editing;

namespace Kelvo.Main.ModelEditor.Configuration;

/// <summary>The sliders that the configure option of a preset category opens.</summary>
public interface IConfigurationViewModel
{
    IReadOnlyList<IParameterViewModel> Parameters { get; }

    /// <summary>Has every slider read the document again.</summary>
    void Update();
}

/// <summary>A fixed list of two-sided sliders of one group. Both character types have the same.</summary>
public sealed class SimpleConfigurationViewModel : ViewModel, IConfigurationViewModel
{
    private readonly IParameterViewModel[] parameters;

    /// <summary>
    /// The order within a row matters: name, then the key for the left half, then the key for the
    /// right half. For the eyebrow angle, a slider at -0.4 writes 0.4 to EyebrowDrooping and 0 to
    /// EyebrowRise; swapping the keys would mirror the slider.
    /// </summary>
    private SimpleConfigurationViewModel(
        Resources resources, Context context, string groupType, params (string Name, string Negative, string Positive)[] rows)
        : base(resources) =>
        parameters = Array.ConvertAll<(string Name, string Negative, string Positive), IParameterViewModel>(rows, row =>
            new CombinedBoneTransformParameterViewModel(resources, context, groupType, row.Negative, row.Positive, row.Name));

    public IReadOnlyList<IParameterViewModel> Parameters => parameters;

    public static SimpleConfigurationViewModel ForEyebrows(Resources resources, Context context, string groupType)
    {
        var names = Texts.Current.Main.ModelEditor.Configuration.CombinedParameterViewModel.Name;
        return new(
            resources, context, groupType,
            (names.EyebrowAngle, "Level2Eyebrow_EyebrowDrooping", "Level2Eyebrow_EyebrowRise"),
            (names.EyebrowPosY, "Level2Eyebrow_EyebrowDown", "Level2Eyebrow_EyebrowUp"),
            (names.EyebrowDistance, "Level2Eyebrow_EyebrowGather", "Level2Eyebrow_EyebrowSeparate"));
    }

    /// <summary>
    /// The groupType must be that of the group that holds these iris weights. The sliders look up
    /// the worn group of that type on each access, so they keep working when another group of the
    /// same type is put on.
    /// </summary>
    public static SimpleConfigurationViewModel ForIrises(Resources resources, Context context, string groupType)
    {
        var names = Texts.Current.Main.ModelEditor.Configuration.CombinedParameterViewModel.Name;
        return new(
            resources, context, groupType,
            (names.EyeIrisSizeX, "Level2Iris_EyeIrisScaleXShrink", "Level2Iris_EyeIrisScaleXMag"),
            (names.EyeIrisSizeY, "Level2Iris_EyeIrisScaleYShrink", "Level2Iris_EyeIrisScaleYMag"),
            (names.GazePosY, "Level2Iris_GazeDownward", "Level2Iris_GazeUpward"),
            (names.GazeDistance, "Level2Iris_GazeInside", "Level2Iris_GazeOutside"));
    }

    /// <summary>
    /// Each slider announces itself only if its weights differ from those it last noted, so calling
    /// this repeatedly is cheap and adds no undo step.
    /// </summary>
    public void Update() => Array.ForEach(parameters, static parameter => parameter.UpdateValue());
}
