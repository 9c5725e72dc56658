/*
 * Turns worlds.json into entries of the address table: a bundle with a scene for each listed
 * world, and one more bundle for the list and a version id. AddTo drives it, and making the list
 * is what packs the worlds, since each card comes out of the call that builds and adds its scene.
 * Scenes therefore exist one at a time. The version is hashed last, from files of the same listed
 * worlds in the same order, so reordering them changes it too.
 */
using System.Text.Json;
using Kelvo.Content.Worlds.Things;
using Kelvo.Engine.Files;
using Kelvo.Engine.UI;
using Kelvo.Main.Studio.StageType.WorldType;
using Kelvo.Main.World;

namespace Kelvo.Content.Worlds;

/// <summary>Packs each world that <c>worlds.json</c> lists into a bundle of its own, and the list that leads to them.</summary>
internal sealed class WorldList(string folder, Townspeople townspeople, Exhibits exhibits)
{
    private const string ListBundle = "world-list";

    public void AddTo(AddressTableWriter addresses)
    {
        var file = File.ReadAllBytes(Path.Combine(folder, "worlds.json"));
        var worlds = JsonSerializer.Deserialize<Index>(file, JsonSerializerOptions.Web)!.Worlds;
        // An entry without a listed value reads as false, so it gets no bundle, no card and no
        // part in the version.
        var listed = Array.FindAll(worlds, world => world.Listed);
        Add(WorldTypeModelList.Address, new WorldTypeModelList { Name = "Worlds", List = [.. listed.Select(Pack)] });
        var version = new MultiplayAssetBundleVersionId { Name = "Version", Id = VersionOf(listed) };
        Add(MultiplayAssetBundleVersionId.Address, version);

        WorldTypeModel Pack(World world)
        {
            // Ids that differ in nothing but case would share a bundle, while the scene name keeps
            // its case: CloudTown lies in world-cloudtown as CloudTown.
            var bundle = $"world-{world.Id.ToLowerInvariant()}";
            var card = CardOf(world);
            // The scene has to live until AddScene has taken its roots; it is destroyed when Pack
            // ends, also if a call below throws.
            using var scene = Build(world);
            addresses.Bundle(bundle).AddScene(world.Id, scene.Roots);
            addresses.Add(card.address, bundle, world.Id);
            return card;
        }

        void Add(string address, DataAsset asset)
        {
            addresses.Bundle(ListBundle).AddAsset(asset.Name, asset);
            addresses.Add(address, ListBundle, asset.Name);
        }
    }

    /// <summary>Later things refer to earlier ones: buttons start shows, and the light follows the buttons' lamps too.</summary>
    private WorldScene Build(World world)
    {
        var scene = new WorldScene(Path.Combine(folder, world.Id));
        Solids.AddTo(scene);
        Arrival.AddTo(scene);
        Zones.AddTo(scene);
        Seats.AddTo(scene);
        Props.AddTo(scene);
        Shows.AddTo(scene);
        Buttons.AddTo(scene);
        Popups.AddTo(scene);
        People.AddTo(scene, townspeople);
        exhibits.AddTo(scene);
        Decorations.AddTo(scene);
        return scene;
    }

    /// <summary>
    /// sceneName repeats the name under which Pack adds the scene, and address is the one Pack
    /// registers, so they have to change together.
    /// </summary>
    private WorldTypeModel CardOf(World world) => new()
    {
        image = new Sprite(Pictures.Read(folder, world.Picture)) { Name = world.Id },
        displayNameList =
            [.. world.Name.Select(name => new WorldTypeModelDisplayName { language = name.Key, name = name.Value })],
        sceneName = world.Id,
        shareHashTag = world.Hashtag,
        address = $"worlds/scenes/{world.Id}",
    };

    /// <summary>The members of a room must agree on where things are and on what is solid.</summary>
    private string VersionOf(World[] worlds) => Hash128.Of(
    [
        .. worlds.SelectMany(world => (string[])[world.Places, $"{world.Id}/collision.glb"])
            .SelectMany(file => File.ReadAllBytes(Path.Combine(folder, file))),
    ]).ToString();

    private sealed record Index(World[] Worlds);

    private sealed record World(
        string Id, OrderedDictionary<string, string> Name, string Places, string Picture, bool Listed, string Hashtag = "");
}
