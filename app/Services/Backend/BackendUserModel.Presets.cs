/*
 * Turns the back-end's catalogue items into the preset lists and category trees of the editor. A
 * load matches the items against the asset catalogue of the current storage, groups them by type
 * and passes them to Rebuild, which derives every other table from those lists. The storage
 * therefore has to be set before a load. Thumbnails follow their own path: EnsurePresetPreview
 * makes them for a storage, and each rebuild or change of storage assigns them to the presets
 * again.
 */
using Kelvo.AssetStorage;
using Kelvo.Backend;
using Kelvo.Main.ModelEditor.Category;
using Kelvo.Util;
using KelvoCore.AssetStorage;
using KelvoCore.Common.TransferableTypes;

namespace Kelvo.Main;

// The preset lists and the editor's category trees. A rebuild replaces them; what was handed out before stays valid.
public sealed partial class BackendUserModel
{
    /// <summary>
    /// Read by reflection, so a string constant added to TransferableGroupType becomes a valid
    /// category for GetCategoryPresets without a change here.
    /// </summary>
    private static readonly HashSet<string> GroupTypes =
        [.. ConstantEnumeration.Enumerate<string>(typeof(TransferableGroupType))];

    /// <summary>
    /// Rebuild fills this and the next two fields from the same lists. A change of assetStorage
    /// alone leaves them as they are.
    /// </summary>
    public Dictionary<string, PresetModel> transferableGroupIdToPreset = [];
    public Dictionary<CharacterType, PresetCategoryModelCollection> presetCategories = [];
    public FallbackTransferableGroupInfo? fallbackTransferableGroupInfo;

    /// <summary>
    /// Shared by all presets that have no thumbnail of their own. It does not load from the
    /// storage, so it outlives the clearing of the thumbnails.
    /// </summary>
    private readonly Thumbnail placeholder = new(fallbackThumbnail);

    /// <summary>By resource name; empty until a screen first needs them.</summary>
    private readonly Dictionary<string, Thumbnail> thumbnails = [];

    /// <summary>
    /// By group type. A type without presets has no key, which GetCategoryPresets answers with an
    /// empty array.
    /// </summary>
    private Dictionary<string, PresetModel[]> presetsByCategory = [];

    /// <summary>Null while nobody is logged in. The thumbnails go with the storage that they load from.</summary>
    public IBundleAssetStorage? assetStorage
    {
        get;
        set
        {
            // Setting the same storage again must not throw away thumbnails that are already made.
            if (field == value)
                return;

            field = value;
            thumbnails.Clear();
            // The dictionary is empty now, so every preset falls back to the placeholder and none
            // keeps a thumbnail of the old storage. EnsurePresetPreview can then fill it from the
            // new one.
            AssignPreviews();
        }
    }

    private EditableAssetCatalog? Catalog => assetStorage?.AssetCatalog;

    private IEnumerable<PresetModel> AllPresets => presetsByCategory.Values.SelectMany(presets => presets);

    /// <summary>Offers the items that the asset catalogue has and still recommends; without one, nothing changes.</summary>
    public void LoadPresetModelsWithBackend(IEnumerable<CatalogItem> catalogItems)
    {
        if (Catalog is not { } catalog)
            return;

        var deprecated = KelvoCoreControl.Read(assetStorage!).deprecatedItemResourceNames.ToHashSet();
        // Resource names must be unique in the asset catalogue, since ToDictionary throws on a
        // second one.
        var groupIds = catalog.TransferableGroupEntries.ToDictionary(group => group.resourceName, group => group.id);
        // The ContainsKey test also guards the groupIds lookup in NewPreset's arguments. ToLookup
        // runs at once, so an exception in here leaves the old lists in place.
        Rebuild(catalogItems
            .Where(item => groupIds.ContainsKey(item.ItemId) && IsWhitelisted(item.ItemId) && !deprecated.Contains(item.ItemId))
            .ToLookup(item => item.ItemClass, item => NewPreset(item.ItemId, groupIds[item.ItemId], IsNewItem(item))));
    }

    /// <summary>For debugging: offers every group of the asset catalogue.</summary>
    public void UnsafeLoadPresetModelsWithoutBackend()
    {
        if (Catalog is { } catalog)
        {
            // Skips the whitelist and the deprecated names, and groups by the asset catalogue's
            // own type, as there is no ItemClass to go by.
            Rebuild(catalog.TransferableGroupEntries
                .ToLookup(group => group.transferableGroupType, group => NewPreset(group.resourceName, group.id, isNew: false)));
        }
    }

    public PresetModel[] GetCategoryPresets(string transferableGroupType) => GroupTypes.Contains(transferableGroupType)
        ? presetsByCategory.GetValueOrDefault(transferableGroupType, [])
        : throw new ArgumentException($"Invalid category: {transferableGroupType}");

    /// <summary>
    /// Two catalogue items with the same ItemId give two presets with one group id. Grouping first
    /// keeps the last of them, where a plain ToDictionary would throw.
    /// </summary>
    public Dictionary<string, PresetModel> GetTransferableGroupIdToPresetModel() =>
        AllPresets.GroupBy(preset => preset.transferableGroupId).ToDictionary(same => same.Key, same => same.Last());

    public FallbackTransferableGroupInfo GetFallbackTransferableGroupInfo()
    {
        // Searches the whole asset catalogue, not only what is on offer, so a fallback may be a
        // group that the user can't pick.
        var groups = (Catalog ?? throw new InvalidOperationException("No AssetCatalog set")).TransferableGroupEntries;
        return new FallbackTransferableGroupInfo
        {
            f00FallbackTopsTransferableId = Find(TransferableGroupType.F00Level1Tops, "Default"),
            f00FallbackBottomsTransferableId = Find(TransferableGroupType.F00Level1Bottoms, "Default"),
            f00FallbackHairFrontId = Find(TransferableGroupType.F00Level1HairFront, "001"),
            f00FallbackHairBackId = Find(TransferableGroupType.F00Level1HairBack, "101"),
            m00FallbackTopsTransferableId = Find(TransferableGroupType.M00Level1Tops, "Default"),
            m00FallbackBottomsTransferableId = Find(TransferableGroupType.M00Level1Bottoms, "Default"),
            m00FallbackHairFrontId = Find(TransferableGroupType.M00Level1HairFront, "001"),
            m00FallbackHairBackId = Find(TransferableGroupType.M00Level1HairBack, "101"),
        };

        // The first match in catalogue order wins, and the part may stand anywhere in the name:
        // "001" also accepts a name with "0010". All eight must be found, or the whole call
        // throws.
        string Find(string type, string namePart) =>
            groups.FirstOrDefault(group => group.transferableGroupType == type && group.resourceName.Contains(namePart))?.id
            ?? throw new InvalidOperationException(
                "Failed to collect fallback transferable id",
                new KeyNotFoundException($"No group of the type {type} has \"{namePart}\" in its name."));
    }

    /// <summary>
    /// The trees draw their presets through GetCategoryPresets, so presetsByCategory has to be
    /// current before this runs.
    /// </summary>
    public Dictionary<CharacterType, PresetCategoryModelCollection> GetPresetCategories(FallbackTransferableGroupInfo info) =>
        new[] { CharacterType.Female, CharacterType.Male }
            .ToDictionary(type => type, type => new CategoryTables(type, info, GetCategoryPresets).Build());

    /// <summary>Gives the presets their thumbnails, which load only while they are shown. Call it before they are.</summary>
    public void EnsurePresetPreview()
    {
        // A filled dictionary means that this storage is done. Presets of a later rebuild get the
        // same thumbnails through AssignPreviews.
        if (thumbnails.Count > 0 || Catalog is not { } catalog)
            return;

        var queue = new ThumbnailLoadQueue(assetStorage!);
        foreach (var group in catalog.TransferableGroupEntries)
            thumbnails[group.resourceName] = group.thumbnailAddress is { } address ? new Thumbnail(queue, address) : placeholder;

        AssignPreviews();
    }

    private static PresetModel NewPreset(string resourceName, string groupId, bool isNew) =>
        new() { transferableGroupId = groupId, isNewItem = isNew, itemId = resourceName, resourceName = resourceName };

    private void AssignPreviews()
    {
        foreach (var preset in AllPresets)
            preset.preview = thumbnails.GetValueOrDefault(preset.resourceName, placeholder);
    }

    private void Rebuild(ILookup<string, PresetModel> lists)
    {
        // Must come first, because the previews, the id table and the trees all read
        // presetsByCategory. The fallback ids must likewise precede the trees that take them.
        presetsByCategory = lists.ToDictionary(list => list.Key, list => list.ToArray());
        AssignPreviews();
        transferableGroupIdToPreset = GetTransferableGroupIdToPresetModel();
        fallbackTransferableGroupInfo = GetFallbackTransferableGroupInfo();
        presetCategories = GetPresetCategories(fallbackTransferableGroupInfo);
    }
}
