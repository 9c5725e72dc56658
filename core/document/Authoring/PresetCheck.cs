using KelvoCore.Common;
using KelvoCore.Common.SpecificTypes;
using KelvoCore.Common.TransferableTypes;

namespace KelvoCore.Authoring;

/// <summary>Finds, when content is built, what would otherwise go wrong only when a user taps a preset.</summary>
public sealed class PresetCheck
{
    private readonly OrderedDictionary<string, Transferable> presets = [];
    private readonly OrderedDictionary<string, TransferableGroup> groups = [];
    private readonly List<(string GroupType, string FallbackId)> fallbacks = [];
    private readonly List<string> unreadable = [];

    /// <summary>Adds a preset as the catalogue holds it under <paramref name="id"/>.</summary>
    public void Add(string id, Pb.Transferables.Transferable message) => Add(presets, id, message, message.Header);

    /// <summary>Adds a group as the catalogue holds it under <paramref name="id"/>.</summary>
    public void Add(string id, Pb.Transferables.TransferableGroup message) => Add(groups, id, message, message.Header);

    /// <summary>
    /// Says that the editor offers this group as a fallback whenever one of <paramref name="groupType"/> is tapped.
    /// </summary>
    public void AddFallback(string groupType, string fallbackGroupId) => fallbacks.Add((groupType, fallbackGroupId));

    /// <summary>One line for each broken rule, beginning with the resource name of the preset or group.</summary>
    public IReadOnlyList<string> FindProblems()
    {
        var groupRules = new GroupRules(presets, groups, fallbacks);
        return
        [
            .. unreadable,
            .. presets.Values.SelectMany(preset => Of(preset, PresetRules.FindProblems(preset))),
            .. SharedElementIds(),
            .. groups.SelectMany(group => Of(group.Value, groupRules.FindProblems(group.Key))),
        ];

        static IEnumerable<string> Of(IPreset preset, IEnumerable<string> problems) =>
            problems.Distinct().Select(problem => $"{preset.Header.ResourceName}: {problem}");
    }

    /// <exception cref="InvalidDataException">A rule is broken; the text lists every problem.</exception>
    public void ThrowIfBroken()
    {
        if (FindProblems() is [_, ..] problems)
            throw new InvalidDataException($"The presets have {problems.Count} problem(s):\n{string.Join('\n', problems)}");
    }

    private void Add<T, P>(OrderedDictionary<string, T> target, string id, P message, Pb.Transferables.TransferableHeader? header)
        where T : IProtobufConvertibleTransferable<P>, new()
    {
        var name = header?.ResourceName ?? id;
        if (header is { SchemaVersion: not DocumentFormat.SchemaVersion })
            unreadable.Add($"{name}: its schema version is {header.SchemaVersion}, not {DocumentFormat.SchemaVersion}");
        if (header is not null && header.Id != id)
            unreadable.Add($"{name}: its header has the id {header.Id}, the catalogue {id}");

        try
        {
            var read = new T();
            read.FromProtobuf(message);
            target.Add(id, read);
        }
        catch (Exception exception)
        {
            unreadable.Add($"{name}: cannot be read: {exception.Message}");
        }
    }

    /// <summary>The avatar's build keeps what it made by element id, across all worn presets.</summary>
    private IEnumerable<string> SharedElementIds() =>
        from preset in presets.Values
        from id in PresetRules.BuiltElementIds(preset.Collection).Distinct()
        group preset by (DocumentFormat.ModelTypeOf(preset.TypeId), Id: id) into owners
        let first = owners.First()
        from other in owners
        where other.TypeId != first.TypeId
        select $"{other.Header.ResourceName}: shares the element id {owners.Key.Id} with {first.Header.ResourceName}";
}
