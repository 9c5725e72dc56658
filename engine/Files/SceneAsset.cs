using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Files;

/// <summary>
/// A scene from a bundle, ready to be opened. Destroying it unloads what it has opened, meshes and textures included.
/// </summary>
public sealed class SceneAsset : EngineObject
{
    private readonly List<(Scene Scene, EngineObject[] Made)> opened = [];
    private TreeFile? file;

    internal SceneAsset(TreeFile file) => this.file = file;

    /// <summary>The meshes, materials and the like of every opening.</summary>
    internal IEnumerable<EngineObject> Resources => opened.SelectMany(one => one.Made).Where(made => made is not SceneObject);

    /// <summary>Opens the scene beside the others. Its objects wake inside this call, once all of them are complete.</summary>
    /// <exception cref="InvalidDataException">The file is damaged; nothing has been opened.</exception>
    public Scene Open()
    {
        ThrowIfDestroyed();
        var scene = Scene.Open(Name);
        try
        {
            opened.Add((scene, TreeReader.Read(file!, root => root.MoveTo(scene)).Made));
            return scene;
        }
        catch (Exception error)
        {
            scene.Unload();
            throw new InvalidDataException($"{this} cannot be opened: {error.Message}", error);
        }
    }

    protected override void Free()
    {
        foreach (var (scene, made) in opened)
        {
            scene.Unload();
            foreach (var resource in made)
                resource.DestroyNow();
        }

        opened.Clear();
        file = null;
    }
}
