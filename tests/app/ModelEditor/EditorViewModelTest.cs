using System.ComponentModel;
using Kelvo.Main.ModelEditor;
using Kelvo.Main.ModelEditor.Category;
using KelvoCore.Common.TransferableTypes;
using KelvoCore.Editing;

namespace Kelvo.Tests;

/// <summary>The running program in the editor of a new character, which tests drive through its view models.</summary>
public abstract class EditorViewModelTest : ProgramTest
{
    protected ModelEditorViewModel Editor => Main.ModelEditor!;

    protected Context Context => Editor.Context;

    protected static List<string> Record(INotifyPropertyChanged model)
    {
        var names = new List<string>();
        model.PropertyChanged += (_, change) => names.Add(change.PropertyName!);
        return names;
    }

    protected static List<PresetOptionViewModel> PresetsOf(CategoryViewModel category) =>
        [.. (category as PresetCategoryViewModel)?.PresetSelectionBarItems.OfType<PresetOptionViewModel>() ?? []];

    protected void Open(CharacterType type = CharacterType.Female)
    {
        App.SignIn();
        App.BeginCharacter(type);
    }

    /// <summary>Saves the new character and opens its clothes.</summary>
    protected void GoOnToClothes()
    {
        Main.SaveModelAsNewCharacter("Hinata");
        App.Settle();
        Main.EditSelectedClothing();
        App.Settle();
    }

    /// <summary>The categories of the open editor; it goes through the tabs to find them.</summary>
    protected List<CategoryViewModel> AllCategories()
    {
        Action[] tabs = Main.ModeIsClothingEdition
            ? [() => { }]
            : [Editor.SelectFaceCategory, Editor.SelectHairCategory, Editor.SelectBodyCategory];
        return [.. tabs.SelectMany(select =>
        {
            select();
            return Editor.CategorySelectionBarItems.Cast<CategoryViewModel>();
        })];
    }

    /// <summary>Selects the category whose group type ends with that name.</summary>
    protected CategoryViewModel Select(string name) =>
        Editor.SelectedCategory = AllCategories().Single(category => category.TransferableGroupType.EndsWith($".{name}"));

    protected string? Worn(string slot) =>
        Context.GetTransferableGroupIdOfType(TransferableGroupType.Of(Context.ModelType, slot));

    protected void WaitForLoads() => Host.StepUntil(() => !Editor.IsLoading);
}
