/*
 * Numbers all objects and components first, then writes their settings, and collects resources as
 * those settings lead to them. WriteSettings and WriteValue call each other for nested values, and
 * ReferenceTo replaces shared objects by their names in the file. The references table holds both
 * nodes and resources, so a thing used twice is stored once. The numbering and the choice of form
 * for each value must stay in step with TreeReader.
 */
using System.Collections;
using System.Text.Json;
using System.Text.Json.Nodes;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Files;

/// <summary>
/// Turns object trees into a <see cref="TreeFile"/>. What the file could not give back is refused, never dropped.
/// </summary>
internal sealed class TreeWriter
{
    private readonly Dictionary<object, string> references = new(ReferenceEqualityComparer.Instance);
    private readonly List<StoredResource> resources = [];
    /// <summary>
    /// Holds finished resources too, but ReferenceTo finds those in references first, so only one
    /// still being stored can fail the test.
    /// </summary>
    private readonly HashSet<object> begun = new(ReferenceEqualityComparer.Instance);

    /// <exception cref="NotSupportedException">A component or a setting cannot be stored; the message names it.</exception>
    public static TreeFile Write(IEnumerable<SceneObject> roots, object? main = null)
    {
        var writer = new TreeWriter();
        var objects = roots.SelectMany(Members).ToList();
        // Naming every node before any setting is written lets a component refer to a later
        // object. Add throws if an object comes twice, as when one root lies beneath another.
        foreach (var node in objects.SelectMany(member => member.Components.Prepend<EngineObject>(member)))
            writer.references.Add(node, $"node/{writer.references.Count}");

        // The index is nullable so that a parent outside the written trees looks up as null,
        // making its child a root; a plain int would give 0, the first object.
        var places = objects.Index().ToDictionary(member => member.Item, member => (int?)member.Index);
        TreeFile.StoredObject[] stored =
        [
            .. objects.Select(member => new TreeFile.StoredObject(
                member.Name, member.Parent is { } parent ? places.GetValueOrDefault(parent) : null, member.IsActive,
                Layers.NameOf(member.Layer), member.Tag, [.. member.Components.Select(writer.WriteComponent)])),
        ];
        // This may add a resource, so it must run before the list is copied into the file.
        var mainReference = main is null ? null : writer.ReferenceTo(main);
        return new TreeFile(TreeFile.CurrentVersion, stored, [.. writer.resources], mainReference);
    }

    /// <summary>Stores a resource when it is first met, after those that it uses.</summary>
    public string ReferenceTo(object target)
    {
        if (references.TryGetValue(target, out var known))
            return known;

        // If A uses B and B uses A, storing B asks for A again before A has a reference, and the
        // recursion ends here.
        if (!begun.Add(target))
            throw new NotSupportedException($"{target} refers to itself.");

        var stored = StoredKinds.Store(target, this);
        // Added only after Store returns, so whatever it referred to already has a lower number,
        // as TreeReader needs.
        resources.Add(stored);
        return references[target] = $"resource/{resources.Count - 1}";
    }

    private static IEnumerable<SceneObject> Members(SceneObject root) => Height(root) <= TreeFile.DeepestTree
        ? root.SelfAndDescendants()
        : throw new NotSupportedException($"{root} is nested more than {TreeFile.DeepestTree} deep.");

    /// <summary>
    /// A lone object has height 0, so a chain of 257 objects has height 256 and still passes.
    /// </summary>
    private static int Height(SceneObject member) => member.Children.Count == 0 ? 0 : 1 + member.Children.Max(Height);

    private TreeFile.StoredComponent WriteComponent(Component component) => StoredTypes.CanBeNamed(component.GetType())
        ? new TreeFile.StoredComponent(component.GetType().FullName!, WriteSettings(component))
        : throw new NotSupportedException($"{component} cannot be stored: its class is generic, or needs arguments.");

    public JsonObject WriteSettings(object owner)
    {
        var written = new JsonObject();
        foreach (var setting in Settings.Of(owner.GetType()))
        {
            try
            {
                var value = setting.GetValue(owner);
                written[setting.Name] = StoredTypes.IsLayerMask(setting)
                    ? JsonSerializer.SerializeToNode(StoredLayerMask.Of((uint)value!), TreeFile.Options)
                    : WriteValue(value, setting.PropertyType);
            }
            catch (Exception error)
            {
                // Each level of nesting puts its own setting before the inner message, so the text
                // reads as a path to the value.
                throw new NotSupportedException($"{setting.Name} of {owner} cannot be stored: {error.Message}", error);
            }
        }

        return written;
    }

    private JsonNode? WriteValue(object? value, Type declared)
    {
        var type = Nullable.GetUnderlyingType(declared) ?? declared;
        // A destroyed object is stored as null, like an empty setting.
        if (value is null or EngineObject { IsAlive: false })
            return null;

        if (StoredKinds.IsReferredTo(value.GetType()))
            return ReferenceTo(value);

        // The file names no class for a value written in place, so TreeReader would make the
        // declared type and a subclass would be lost. References are exempt, as they returned
        // above.
        if (value.GetType() != type)
            throw new NotSupportedException($"A {value.GetType().Name} would come back as a {type.Name}.");

        if (StoredTypes.IsScalar(type))
            return JsonSerializer.SerializeToNode(value, type, TreeFile.Options);

        if (StoredTypes.ElementOf(type) is { } element)
            return new JsonArray([.. ((IList)value).Cast<object?>().Select(item => WriteValue(item, element))]);

        if (Settings.Of(type).Count > 0)
            return WriteSettings(value);

        return type.IsValueType
            ? new JsonObject(StoredTypes.FieldsOf(type).Select(part =>
                KeyValuePair.Create(part.Name, WriteValue(part.Field.GetValue(value), part.Field.FieldType))))
            : throw new NotSupportedException($"{type.Name} declares no settings.");
    }
}
