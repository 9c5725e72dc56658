using Kelvo.Engine.Animation;
using Kelvo.Main.ModelEditor.Category;
using Kelvo.Main.ModelEditor.ColorCollection;
using Kelvo.Main.ModelEditor.ColorItem;
using Kelvo.Main.ModelEditor.Configuration;
using Kelvo.Main.ModelEditor.EyeColorSet;
using Kelvo.Main.ModelEditor.SkinColorSet;
using KelvoCore.Common.TransferableTypes;
using KelvoCore.Editing;

namespace Kelvo.Main.ModelEditor;

/// <summary>
/// What the editor's screens bind to. It turns their choices into edits of one session, and learns the results from the
/// session's context, so that all it shows follows the document whoever has changed it.
/// </summary>
public sealed partial class ModelEditorViewModel : ViewModel
{
    private readonly ModelEditorModel model;
    private readonly string initialAnimationTrigger;
    private EditMode editMode;

    public ModelEditorViewModel(
        MainViewModel main, ModelEditorModel model, EyeColorSetCollectionModel eyeColorSetCollection,
        SkinColorSetCollectionModel skinColorSetCollection, ColorCollectionModel colorCollection,
        PresetCategoryModelCollection presetCategoryModelCollection, string initialAnimationTrigger) : base(main.Resources)
    {
        Main = main;
        this.model = model;
        this.initialAnimationTrigger = initialAnimationTrigger;
        SetupPresetCategoryModels(presetCategoryModelCollection);
        EyeColorSetCollection = new EyeColorSetCollectionViewModel(this, eyeColorSetCollection, GroupType("Level3.Iris"));
        SkinColorSetCollection = new SkinColorSetCollectionViewModel(this, skinColorSetCollection, GroupType("Level0.Skin"));
        ColorCollection = new ColorCollectionViewModel(this, colorCollection);
        Context.AddEventListener(new EditingContextEventListener(this));
        UpdateSelectedPresets();
    }

    public enum EditMode
    {
        /// <summary>Face, hair and body.</summary>
        Body = 0,
        Clothing = 1,
    }

    public MainViewModel Main { get; }

    public Context Context => model.Context;

    public EyeColorSetCollectionViewModel EyeColorSetCollection { get; }

    public SkinColorSetCollectionViewModel SkinColorSetCollection { get; }

    public ColorCollectionViewModel ColorCollection { get; }

    /// <summary>The swatch that the colour picker edits.</summary>
    public ColorItemViewModel? ColorItem { get; set => Set(ref field, value); }

    /// <summary>The sliders of brows or irises that were opened last.</summary>
    public IConfigurationViewModel? SelectedOption { get; set => Set(ref field, value); }

    public AnimatorController ModelAnimatorController =>
        IsFemale ? Resources.KelvoCoreF00AnimatorController : Resources.KelvoCoreM00AnimatorController;

    private bool IsFemale => model.Type switch
    {
        CharacterType.Female => true,
        CharacterType.Male => false,
        _ => throw new InvalidOperationException($"There is no character type {model.Type}."),
    };

    /// <summary>Opens an edit of face, hair and body, with no tab chosen yet.</summary>
    public void SetupModelEditor()
    {
        editMode = EditMode.Body;
        model.BeginEditing();
        ClearTabs();
        SelectedCategory = null;
        IsPresetBarActive = false;
        Edited = false;
        UpdateSelectedPresets();
    }

    public void SetupClothingEditor()
    {
        editMode = EditMode.Clothing;
        model.BeginEditing();
        SelectedCategory = clothingCategories.FirstChild;
        Edited = false;
        UpdateSelectedPresets();
    }

    /// <summary>Opens the sliders of a worn group, if it has any of its own.</summary>
    public void ConfigureTransferableGroup(string transferableGroupType, string transferableGroupId)
    {
        var configuration = TransferableGroupEditTypeInfo.ConfigurationFor(
            transferableGroupType, Context.GetEditTypeOfTransferableGroup(transferableGroupId))?.Invoke(Resources, Context);
        configuration?.Update();
        SelectedOption = configuration;
        if (configuration is not null)
            Main.PushMode(Mode.ModelConfiguration);
    }

    /// <summary>Closes the current undo step first, so that what is picked becomes a step of its own.</summary>
    public void MoveToColorPicker()
    {
        if (!Context.IsEditable)
            return;

        // The context reports this as a change of its history, but nothing has been edited.
        var wasEdited = Edited;
        Context.FlushPendingHistory();
        Edited = wasEdited;
        Main.PushMode(Mode.ColorPicker);
    }

    public void MoveToEyeColorSetCollectionConfiguration() => Main.PushMode(Mode.EyeColorSetCollectionConfiguration);

    public void ConfirmColorPresetConfiguration() => Main.PopMode();

    public void DismissColorPresetConfiguration() => Main.PopMode();

    private string GroupType(string slot) => TransferableGroupType.Of(Context.ModelType, slot);
}
