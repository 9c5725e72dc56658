using Kelvo.Engine.Scenes;
using Kelvo.Engine.UI;
using Kelvo.Main;

namespace Kelvo.Testing;

/// <summary>Finds elements as a user would speak of them: by name or text, and only those that are shown.</summary>
internal static class ShownElements
{
    public static IEnumerable<TextGraphic> ShownTexts(this SceneObject root) =>
        root.GetComponentsInTree<TextGraphic>().Where(text => text.IsActiveAndEnabled && text.Text != "");

    /// <summary>
    /// Those with a name, or with the last of several names that lie in one another: "Home/Studio". The one that is drawn last
    /// comes last.
    /// </summary>
    public static List<UIRect> FindShown(this SceneObject root, string path)
    {
        IEnumerable<UIRect> found = [root.GetComponent<UIRect>()!];
        foreach (var name in path.Split('/'))
            found = found.SelectMany(rect => rect.Owner.GetComponentsInTree<UIRect>()).Where(rect => rect.Name == name);

        return [.. found.Where(rect => rect.Owner.IsActiveInHierarchy)];
    }

    /// <summary>The chosen names of an element and of what it lies in, as <see cref="FindShown"/> takes them.</summary>
    public static string PathOfNames(this SceneObject element)
    {
        List<string> names = [element.Name];
        for (var at = element.Parent; at?.Parent is not null; at = at.Parent)
        {
            if (at.Name is not ("Element" or "Screens" or "Dialogs") && !at.Name.EndsWith("Transform"))
                names.Add(at.Name);
        }

        names.Reverse();
        return string.Join('/', names);
    }

    /// <summary>Whether a model is loading or being built, so that the picture will soon be another.</summary>
    public static bool IsBusy(this MainViewModel main) =>
        main.IsLoadingNewCharacter || main.IsLoadingNewModel || main.Studio.IsLoadingWorlds
        || (main.ModeIsHome && !main.IsSelectedModelLoaded)
        || (main.IsCurrentModelActive && main.ModelEditor is { IsLoading: true });
}
