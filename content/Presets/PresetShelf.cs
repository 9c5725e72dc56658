using Kelvo.Content.Packing;
using Kelvo.Content.Sources;
using KelvoCore.Authoring;
using KelvoCore.Common.TransferableTypes;

namespace Kelvo.Content.Presets;

/// <summary>Names and adds the preset groups of one model type. A category is written as "Level1.Tops".</summary>
/// <remarks>A new character wears every group whose variant is <see cref="Default"/>.</remarks>
internal sealed class PresetShelf(Pack pack, string modelType)
{
    public const string Default = "Default";

    private readonly Dictionary<(string Category, string Variant), PackEntry> groups = [];

    public PackEntry this[string category, string variant] => groups.GetValueOrDefault((category, variant))
        ?? throw new InvalidDataException($"{modelType} has no {category} \"{variant}\".");

    /// <summary>A group that brings one preset. It is made only the first time that it is asked for.</summary>
    public PackEntry Single(string category, string variant, Action<PresetDraft> fill)
    {
        if (groups.TryGetValue((category, variant), out var known))
            return known;

        var type = PresetType(KindOf(category));
        var draft = new PresetDraft(new PresetBuilder(pack.Storage, type, $"{FolderOf(category, variant)}/{type}.transferable"));
        fill(draft);
        return Add(category, variant, draft.Clears, group => draft.AddTo(group, pack.Add(draft.Preset)));
    }

    /// <summary>
    /// A group of other groups, which also takes off the presets of the kinds that it <paramref name="clears"/>.
    /// </summary>
    public PackEntry Set(string category, string variant, IEnumerable<PackEntry> members, IEnumerable<string>? clears = null) =>
        groups.GetValueOrDefault((category, variant)) ?? Add(category, variant, clears ?? [], group =>
        {
            foreach (var member in members)
                group.BringGroup(member.Id);
        });

    /// <summary>Lets the editor show a group, unless it does already.</summary>
    public void Offer(PackEntry group, Names name)
    {
        if (!pack.Products.Exists(product => product.Group == group))
            pack.Products.Add(new Product(modelType, groups.First(known => known.Value == group).Key.Category, group, name));
    }

    /// <summary>Tells the check what the editor puts on when a tap in <paramref name="category"/> leaves a place bare.</summary>
    public void FallBack(string category, PackEntry group) => pack.Check.AddFallback(GroupType(category), group.Id);

    /// <summary>Lets a new character wear a group that is not named <see cref="Default"/>.</summary>
    public void AddDefault(PackEntry group) => pack.Control.AdditionalDefaultsOf(modelType).Add(group.ResourceName);

    public static string KindOf(string category) => category[(category.IndexOf('.') + 1)..];

    private PackEntry Add(string category, string variant, IEnumerable<string> clears, Action<PresetGroupBuilder> fill)
    {
        var type = GroupType(category);
        var group = new PresetGroupBuilder(
            type, $"TransferableGroupEditType.{modelType}.{category}", $"{FolderOf(category, variant)}/{type}.transferablegroup");
        foreach (var kind in clears)
            group.Clear(PresetType(kind));

        fill(group);
        return groups[(category, variant)] = pack.Add(group);
    }

    private string GroupType(string category) => TransferableGroupType.Of(modelType, category);

    private string PresetType(string kind) => TransferableType.Of(modelType, kind);

    // Old documents name their socks by the folder "Overlay/Socks".
    private string FolderOf(string category, string variant) =>
        $"orvane/KelvoMobile/{(KindOf(category) == "Socks" ? "Overlay/" : "")}{KindOf(category)}/{modelType}/{variant}";
}
