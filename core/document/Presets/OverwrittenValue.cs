using KelvoCore.Common.TransferableTypes;
using EngineColor = Kelvo.Engine.Color;

namespace KelvoCore.Common.SpecificTypes;

/// <summary>
/// A value that a change overwrote in a preset that was worn before; named by ids, so it fits any copy of the document.
/// </summary>
internal abstract record OverwrittenValue(string TransferableId)
{
    /// <summary>Goes backwards, so that a value that was overwritten twice ends as it began.</summary>
    public static void WriteBack(IEnumerable<OverwrittenValue> values, IReadOnlyDictionary<string, Transferable> transferables)
    {
        foreach (var value in values.Reverse())
            value.WriteBack(transferables[value.TransferableId].Collection);
    }

    protected abstract void WriteBack(SpecificCollection collection);
}

/// <summary>The former value of a colour element.</summary>
internal sealed record OverwrittenColor(string TransferableId, string ColorId, EngineColor Value)
    : OverwrittenValue(TransferableId)
{
    protected override void WriteBack(SpecificCollection collection) => collection.Common.Colors[ColorId].Value = Value;
}

/// <summary>The former weight of a pose parameter; null where the preset had none.</summary>
internal sealed record OverwrittenWeight(string TransferableId, string Key, float? Weight) : OverwrittenValue(TransferableId)
{
    protected override void WriteBack(SpecificCollection collection)
    {
        if (Weight is { } weight)
            collection.Global.BoneTransformParameters[Key] = weight;
        else
            collection.Global.BoneTransformParameters.Remove(Key);
    }
}
