using System.Text;
using Kelvo.Engine.Files;
using KelvoCore.AssetStorage;

namespace Kelvo.AssetStorage;

/// <summary>What the catalogue says about its own presets. Each list holds resource names of preset groups.</summary>
public sealed class KelvoCoreControl
{
    public const string assetResourceName = "Meta/kelvo_core_control.json";
    public const string bundleName = "kelvo-assets-meta";

    /// <summary>The presets that are no longer offered, though characters may still wear them.</summary>
    public List<string> deprecatedItemResourceNames = [];

    public List<string> additionalDefaultItemResourceNamesF00 = [];
    public List<string> additionalDefaultItemResourceNamesM00 = [];

    /// <summary>A record that is missing or damaged is logged and reads as an empty one.</summary>
    public static KelvoCoreControl Read(IAssetStorage storage)
    {
        try
        {
            var bytes = storage.GetAssetBytes(storage.AssetCatalog.GetAssetByName(assetResourceName).id);
            return Json.Read<KelvoCoreControl>(Encoding.UTF8.GetString(bytes));
        }
        catch (Exception error)
        {
            Engine.Log.Exception(error);
            return new KelvoCoreControl();
        }
    }

    /// <summary>What a new character of this model type wears besides the groups that are named "Default".</summary>
    public List<string> AdditionalDefaultsOf(string modelType) =>
        modelType == "F00" ? additionalDefaultItemResourceNamesF00 : additionalDefaultItemResourceNamesM00;
}
