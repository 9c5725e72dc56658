using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Files;

/// <summary>Keeps loaded templates below an inactive object, where each has its own active flag and never wakes.</summary>
internal static class Templates
{
    private static SceneObject? shelf;

    public static bool IsShelf(SceneObject root) => root == shelf;

    public static void Shelve(SceneObject template)
    {
        if (!shelf.Exists())
        {
            shelf = new SceneObject("Templates", active: false);
            shelf.MoveTo(Scene.Main);
        }

        template.SetParent(shelf);
    }
}
