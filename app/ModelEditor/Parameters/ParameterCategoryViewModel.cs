/*
 * Turns the parameter models of a category into slider view models, once, when the category is
 * built. All of them act on the worn group of the category's own type, and UpdateParameters lets
 * them catch up with the document.
 */
using Kelvo.Main.ModelEditor.Configuration;

namespace Kelvo.Main.ModelEditor.Category;

/// <summary>A category that shows sliders.</summary>
public sealed class ParameterCategoryViewModel : CategoryViewModel
{
    private readonly IParameterViewModel[] parameters;

    public ParameterCategoryViewModel(
        ModelEditorViewModel modelEditor, CategoryViewModel? parent, ParameterCategoryModel categoryModel)
        : base(modelEditor, parent, categoryModel) =>
        parameters = Array.ConvertAll(categoryModel.parameters, SliderFor);

    public IReadOnlyList<IParameterViewModel> Parameters => parameters;

    public void Select() => IsSelectedCategory = true;

    public override void UpdateParameters()
    {
        foreach (var parameter in parameters)
            parameter.UpdateValue();

        base.UpdateParameters();
    }

    /// <summary>
    /// Runs from the constructor after the base constructor has finished, and needs the editor's
    /// context by then. A new kind of ParameterModel needs an arm here, or building its category
    /// throws.
    /// </summary>
    private IParameterViewModel SliderFor(ParameterModel parameter) => parameter switch
    {
        SingleParameterModel one =>
            new BoneTransformParameterViewModel(Resources, ModelEditor.Context, TransferableGroupType, one.key, one.displayName),
        CombinedParameterModel pair => new CombinedBoneTransformParameterViewModel(
            Resources, ModelEditor.Context, TransferableGroupType, pair.negativeKey, pair.positiveKey, pair.displayName),
        _ => throw new InvalidOperationException($"ParameterModel of unknown type: {parameter}"),
    };
}
