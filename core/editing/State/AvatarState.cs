using Kelvo.Engine.Animation;
using KelvoCore.Common.Types;
using Avatar = KelvoCore.Common.AssetTypes.Avatar;

namespace KelvoCore.ModelIR.Context.State;

/// <summary>
/// The description of one avatar, ready to be built or exported. It owns its part states, and through them their textures.
/// </summary>
public sealed class AvatarState(
    Skeleton skeleton, IEnumerable<KeyValuePair<string, IPartState>> parts,
    Avatar? avatar, AnimatorController? animatorController)
    : IDisposable
{
    private readonly OrderedDictionary<string, PartStateEntry> entries =
        new(parts.Select(static part => KeyValuePair.Create(part.Key, new PartStateEntry(part.Value))));

    public IReadOnlyList<string> GetPartIds() => entries.Keys;

    public PartStateEntry GetPartEntry(string id) => entries[id];

    public IReadOnlyList<PartStateEntry> GetPartEntries() => entries.Values;

    /// <summary>The posed skeleton, with the parts' additional skeletons merged in.</summary>
    public Skeleton GetSkeleton() => skeleton;

    public Avatar? GetAvatar() => avatar;

    public AnimatorController? GetAnimatorController() => animatorController;

    public void Dispose()
    {
        foreach (var entry in entries.Values)
            entry.PartState.Dispose();
    }
}
