using KelvoCore.Authoring;

namespace Kelvo.Content.Presets;

/// <summary>A preset in the making, with what its group will let people change.</summary>
internal sealed class PresetDraft(PresetBuilder preset)
{
    private readonly List<(string Key, string ColorId)> colors = [];

    public PresetBuilder Preset => preset;

    /// <summary>The kinds of preset that cannot be worn with this one.</summary>
    public List<string> Clears { get; } = [];

    /// <summary>Adds a colour that the editor changes by <paramref name="key"/>, and returns its id.</summary>
    public string AddEditableColor(string key, Color value)
    {
        colors.Add((key, preset.AddColor(value)));
        return colors[^1].ColorId;
    }

    public void AddSliders(IEnumerable<(string Key, float Weight)> sliders)
    {
        foreach (var (key, weight) in sliders)
            preset.SetPose(key, weight);
    }

    public void AddTo(PresetGroupBuilder group, string presetId)
    {
        group.Bring(presetId);
        foreach (var key in preset.Collection.Global.BoneTransformParameters.Keys)
            group.EditPose(key, presetId);

        foreach (var (key, colorId) in colors)
            group.EditColor(key, presetId, colorId);
    }
}
