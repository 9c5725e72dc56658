/*
 * Builds the shared templates below one inactive shelf, packs them with the WorldCommon asset that
 * refers to them, and registers that asset's address. The shelf is destroyed last, because the
 * asset's fields point at objects on it until they are packed.
 */
using Kelvo.Engine.Files;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.Player;
using Kelvo.Studio.World;
using Kelvo.Studio.World.Common;

namespace Kelvo.Content.Worlds;

/// <summary>Packs what all worlds share: the scene root with its placeholder, and the two players.</summary>
public static class WorldTemplates
{
    private const string BundleName = "world-common";

    public static void AddTo(AddressTableWriter addresses)
    {
        var shelf = new SceneObject("Templates", active: false);
        var common = new WorldCommon
        {
            Name = nameof(WorldCommon),
            SceneRoot = SceneRootTemplate.Build(shelf, PlaceholderAvatar.Create(shelf)),
            SinglePlayModePlayer = PlayerTemplate.Single(shelf),
            MultiPlayModePlayer = PlayerTemplate.Networked(shelf),
        };
        // The shelf's children are read here, after the initializer above has put the templates on
        // it.
        addresses.Bundle(BundleName).AddAsset(common.Name, common, [.. shelf.Children]);
        addresses.Add(WorldCommon.Address, BundleName, common.Name);
        shelf.DestroyNow();
    }
}
