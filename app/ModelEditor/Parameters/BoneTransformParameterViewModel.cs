using KelvoCore.Editing;

namespace Kelvo.Main.ModelEditor.Configuration;

/// <summary>The slider for one weight of a worn group.</summary>
public sealed class BoneTransformParameterViewModel(
    Resources resources, Context context, string transferableGroupType, string key, string name)
    : SingleParameterViewModel(resources, name), IParameterViewModel
{
    private readonly BoneTransformWeights weights = new(context, transferableGroupType);

    protected override float ModelValue { get => weights.Read(key); set => weights.Write([new(key, value)]); }

    public void UpdateValue()
    {
        if (weights.Find(key) is { } weight)
            Follow(weight);
    }
}

/// <summary>The slider for two opposed weights of a worn group.</summary>
public sealed class CombinedBoneTransformParameterViewModel(
    Resources resources, Context context, string transferableGroupType, string keyNegative, string keyPositive, string name)
    : CombinedParameterViewModel(resources, name), IParameterViewModel
{
    private readonly BoneTransformWeights weights = new(context, transferableGroupType);

    protected override float NegativeModelValue => weights.Read(keyNegative);

    protected override float PositiveModelValue => weights.Read(keyPositive);

    public void UpdateValue()
    {
        if (weights.Find(keyNegative) is { } negative && weights.Find(keyPositive) is { } positive)
            Follow(negative, positive);
    }

    /// <summary>Always both keys, so that a drag across the middle stays one undo step.</summary>
    protected override void SetNegativeAndPositiveModelValue(float negative, float positive) =>
        weights.Write([new(keyNegative, negative), new(keyPositive, positive)]);
}
