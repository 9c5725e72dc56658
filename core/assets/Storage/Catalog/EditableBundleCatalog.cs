using KelvoCore.AssetStorage.ScriptableObjects;
using KelvoCore.EngineSerialization;

namespace KelvoCore.AssetStorage;

/// <summary>Tells for each bundle whether it is loaded up front or on first use, and by which loader.</summary>
public sealed class EditableBundleCatalog
{
    private readonly OrderedDictionary<string, EagerEntry> eagerEntries = [];
    private readonly OrderedDictionary<string, LazyEntry> lazyEntries = [];

    public IReadOnlyList<EagerEntry> EagerEntries => eagerEntries.Values;

    public static EditableBundleCatalog FromSerializable(BundleCatalog catalog)
    {
        var built = new EditableBundleCatalog();
        foreach (var entry in catalog.eagerEntries.Select(EagerEntry.FromSerializable))
            built.eagerEntries.Add(entry.address.bundle, entry);

        foreach (var entry in catalog.lazyEntries.Select(LazyEntry.FromSerializable))
            built.lazyEntries.Add(entry.address.bundle, entry);

        return built;
    }

    public EagerEntry GetEager(string bundle) => Get(eagerEntries, bundle);

    public LazyEntry GetLazy(string bundle) => Get(lazyEntries, bundle);

    public bool Contains(string bundle) =>
        eagerEntries.ContainsKey(Argument.NotBlank(bundle, bundle)) || lazyEntries.ContainsKey(bundle);

    /// <summary>A bundle that is in both lists counts as eager.</summary>
    public bool IsEager(string bundle) =>
        Contains(bundle) ? eagerEntries.ContainsKey(bundle) : throw new ArgumentException("no id: " + bundle);

    private static T Get<T>(OrderedDictionary<string, T> entries, string bundle) =>
        entries.GetValueOrDefault(Argument.NotBlank(bundle, bundle)) ?? throw new KeyNotFoundException("no id: " + bundle);

    /// <summary>A bundle's name, and what its loader needs to find it.</summary>
    public sealed class Address(string bundle, string? data)
    {
        public readonly string bundle = Argument.NotBlank(bundle);
        public readonly string? data = data is null ? null : Argument.NotBlank(data);

        public static Address FromSerializable(BundleCatalog.Address record) =>
            new(record.bundle, record.data.HasValue() ? record.data.GetValue() : null);
    }

    public abstract class BaseEntry(string method, Address address, ulong size)
    {
        /// <summary>The key of the bundle's loader in the <see cref="GenericBundleLoader"/>.</summary>
        public readonly string method = Argument.NotBlank(method);

        public readonly Address address = Argument.NotNull(address);
        public readonly ulong size = size;
    }

    public sealed class EagerEntry(string method, Address address, ulong size) : BaseEntry(method, address, size)
    {
        public static EagerEntry FromSerializable(BundleCatalog.Entry record) =>
            new(record.method, Address.FromSerializable(record.address), record.size);
    }

    public sealed class LazyEntry(string method, Address address, ulong size) : BaseEntry(method, address, size)
    {
        public static LazyEntry FromSerializable(BundleCatalog.Entry record) =>
            new(record.method, Address.FromSerializable(record.address), record.size);
    }
}
