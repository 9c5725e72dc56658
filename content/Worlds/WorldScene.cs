using Kelvo.Engine.Drawing;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.Studio;

namespace Kelvo.Content.Worlds;

/// <summary>A world's scene while it is put together. It lies below an inactive object, so nothing in it wakes.</summary>
internal sealed class WorldScene : IDisposable
{
    /// <summary>The strip in front of a thing is usually narrow, so that a player never stands in two neighbours.</summary>
    public const float StripWidth = 0.05f;

    private readonly SceneObject shelf = new("Shelf", active: false);

    public WorldScene(string folder)
    {
        Folder = folder;
        Art = new WorldArt(folder);
        Places = Places.Read(Path.Combine(folder, "places.json"));
        Scenery = Art.Scenery();
        Scenery.SetParent(shelf);
        Sun = Art.Lighting();
        Sun.SetParent(shelf);
    }

    public string Folder { get; }

    public WorldArt Art { get; }

    public Places Places { get; }

    public SceneObject Scenery { get; }

    public SceneObject Sun { get; }

    public IReadOnlyList<SceneObject> Roots => shelf.Children;

    /// <summary>The root of that name; it is made when it is first asked for.</summary>
    public SceneObject Root(string name) => shelf.FindChild(name) ?? new SceneObject(name, shelf);

    /// <summary>An object of the scenery.</summary>
    public SceneObject Part(string name) => Art.Part(Scenery, name);

    /// <summary>A picture by its path from the folder of all worlds.</summary>
    public Texture2D Picture(string path) => Pictures.Read(Path.Combine(Folder, ".."), path);

    public static SceneObject Add(string name, SceneObject parent, Vector3 position, Places.Angle yaw = default)
    {
        var added = new SceneObject(name, parent);
        added.Transform.Position = position;
        added.Transform.EulerAngles = new Vector3(0, yaw.Degrees, 0);
        return added;
    }

    /// <summary>A trigger volume with a name of its own: a ball of the radius, or else a strip in front of it.</summary>
    /// <exception cref="InvalidDataException">The name is taken; the members of a room know a spot by it.</exception>
    public SceneObject AddSpot(
        string name, Vector3 position, Places.Angle yaw, float? radius, float stripLength = 1, float stripWidth = StripWidth)
    {
        var spots = Root("Spots");
        if (spots.FindChild(name) is not null)
            throw new InvalidDataException($"{Folder} has two places called \"{name}\".");

        var spot = Add(name, spots, position, yaw);
        spot.Layer = Layers.Named(StageLayers.IgnoreRaycast);
        spot.AddComponent<Collider>(radius is { } reach
            ? new SphereCollider { IsTrigger = true, Radius = reach }
            : new BoxCollider { IsTrigger = true, Size = new(stripWidth, 1, stripLength), Center = new(0, 0, stripLength / 2) });
        return spot;
    }

    /// <summary>Gathers parts below a new object, which from then on decides whether they show.</summary>
    public static SceneObject Group(string name, SceneObject parent, params IEnumerable<SceneObject> parts)
    {
        var group = new SceneObject(name, parent);
        foreach (var part in parts)
        {
            part.SetParent(group, keepWorldPose: true);
            part.IsActive = true;
        }

        return group;
    }

    public void Dispose() => shelf.DestroyNow();
}
