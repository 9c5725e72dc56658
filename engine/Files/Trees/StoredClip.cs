using Kelvo.Engine.Animation;

namespace Kelvo.Engine.Files;

/// <summary>A clip by its JSON, or a built-in one by its name alone.</summary>
internal sealed record StoredClip(string Name, string? Json = null) : StoredResource
{
    public static StoredClip Of(AnimationClip clip) => clip.Origin is var (name, json)
        ? new StoredClip(name, json)
        : throw new NotSupportedException($"The clip \"{clip.Name}\" can only be stored with its controller.");

    public override object Make(TreeReader reader) => Json is null ? AnimationClip.Load(Name) : AnimationClip.Parse(Name, Json);
}
