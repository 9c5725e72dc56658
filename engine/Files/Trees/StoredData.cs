/*
 * Stores a data asset as its full class name and its settings, which the writer turns into JSON.
 * Make creates a blank instance from the name and lets the reader fill it.
 */
using System.Text.Json.Nodes;

namespace Kelvo.Engine.Files;

/// <summary>A <see cref="DataAsset"/> in a <see cref="TreeFile"/>: its class and its settings.</summary>
internal sealed record StoredData(string Name, string Class, JsonObject Settings) : StoredResource
{
    /// <summary>
    /// CanBeNamed also filters the classes that New searches.
    /// </summary>
    public static StoredData Of(DataAsset asset, TreeWriter writer) => StoredTypes.CanBeNamed(asset.GetType())
        ? new StoredData(asset.Name, asset.GetType().FullName!, writer.WriteSettings(asset))
        : throw new NotSupportedException($"{asset} cannot be stored: its class is generic, or needs arguments.");

    public override object Make(TreeReader reader)
    {
        var asset = StoredTypes.New<DataAsset>(Class, "data asset");
        asset.Name = Name;
        return reader.ReadSettings(asset, Settings);
    }
}
