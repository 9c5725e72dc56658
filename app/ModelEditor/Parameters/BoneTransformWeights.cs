using KelvoCore.Editing;

namespace Kelvo.Main.ModelEditor.Configuration;

/// <summary>
/// The slider weights of whichever group of one type the character wears. Without such a group they read 0, with a warning.
/// </summary>
internal readonly struct BoneTransformWeights(Context context, string groupType)
{
    public float Read(string key) => FindGroup() is { } id
        ? context.FindBoneTransformParameter(id, key) ?? throw new KeyNotFoundException($"Parameter {key} not found")
        : 0;

    /// <summary>Like <see cref="Read"/>, but whatever is missing gives null and a warning.</summary>
    public float? Find(string key)
    {
        if (FindGroup() is not { } id)
            return null;

        var weight = context.FindBoneTransformParameter(id, key);
        if (weight is null)
            Log.Warning($"Parameter {key} not found");

        return weight;
    }

    /// <summary>One edit, which is dropped while the context is busy.</summary>
    public void Write(params KeyValuePair<string, float>[] weights)
    {
        if (context.IsEditable && FindGroup() is { } id)
            context.SetBoneTransformParameter(id, weights);
    }

    private string? FindGroup()
    {
        var id = context.GetTransferableGroupIdOfType(groupType);
        if (id is null)
            Log.Warning($"TransferableGroup of Type {groupType} not found");

        return id;
    }
}
