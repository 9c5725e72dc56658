using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.PostProcessing;

/// <summary>Applies a profile, while it is enabled, to all cameras whose <see cref="PostProcessLayer"/> sees its layer.</summary>
public sealed class PostProcessVolume : Component
{
    /// <summary>The layer on which volumes lie, unless a camera wants some for itself.</summary>
    public const string LayerName = "PostProcessing";

    /// <summary>Of the volumes that override a parameter, the highest has its way; of equals, the last enabled.</summary>
    [Setting]
    public float Priority { get; set; }

    /// <summary>At 0 it has no say. Values are not mixed, so any other weight counts in full.</summary>
    [Setting]
    public float Weight { get; set; } = 1;

    /// <summary>In place of a missing or destroyed one, it has an empty one.</summary>
    [Setting]
    public PostProcessProfile Profile { get => field = field.OrNull() ?? new PostProcessProfile(); set; }

    /// <summary>
    /// Width over height of the centred part that will become a photo; 0 has no say. Effects measure by that part, so that
    /// it looks the same in a window of any shape as in the photo.
    /// </summary>
    public float PhotoAspect { get; set; }

    internal static List<PostProcessVolume> Running { get; } = [];

    /// <summary>Makes a volume on a new child of <paramref name="parent"/>, on the layer <see cref="LayerName"/>.</summary>
    public static PostProcessVolume Create(SceneObject parent, float priority, PostProcessProfile? profile = null) =>
        new SceneObject("Volume", parent) { Layer = Layers.Named(LayerName) }
            .AddComponent(new PostProcessVolume { Priority = priority, Profile = profile ?? new PostProcessProfile() });

    protected override void OnEnabled() => Running.Add(this);

    protected override void OnDisabled() => Running.Remove(this);
}
