/*
 * Turns a parsed file back into live objects, with one reader for each call of Read. Build adds
 * the objects and components in file order, reads the transforms' settings, makes the resources,
 * and reads the other components last. The nodes and resources lists are the tables that
 * references index, so their order must match the numbering of TreeWriter. ReadSettings and
 * ReadValue call each other to follow nested settings, lists and structures.
 */
using System.Collections;
using System.Globalization;
using System.Reflection;
using System.Text.Json;
using System.Text.Json.Nodes;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Files;

/// <summary>
/// Makes the objects of a <see cref="TreeFile"/>: first all of them, then their settings, and only then wakes them. A
/// setting that the file lacks keeps its default; one that the class lacks is passed over.
/// </summary>
internal sealed class TreeReader
{
    private readonly List<(SceneObject Object, int Depth)> objects = [];
    private readonly List<EngineObject> nodes = [];
    private readonly List<object> resources = [];
    private readonly NullabilityInfoContext nullability = new();

    /// <summary>The roots and the resources: destroying these destroys all that was made.</summary>
    private IEnumerable<EngineObject> Made =>
        objects.Where(member => member.Depth == 0).Select(member => member.Object).Concat(resources.OfType<EngineObject>());

    /// <summary>Makes the roots, then the resources. After a failure nothing is left.</summary>
    /// <param name="place">Puts a complete root where it belongs, before it wakes.</param>
    public static LoadedAsset Read(TreeFile file, Action<SceneObject> place)
    {
        var reader = new TreeReader();
        object? main;
        try
        {
            reader.Build(file);
            // Without a named main, the first root serves, or the first engine object among the
            // resources if there are no roots.
            main = file.Main is null ? reader.Made.FirstOrDefault() : reader.Resolve<object>(file.Main);
        }
        catch
        {
            foreach (var made in reader.Made)
                made.DestroyNow();

            throw;
        }

        var roots = reader.objects.Zip(file.Objects).Where(pair => pair.First.Depth == 0).ToList();
        roots.ForEach(root => place(root.First.Object));
        // AddObject made the roots inactive, so none wakes before all of them are placed.
        roots.ForEach(root => root.First.Object.IsActive = root.Second.IsActive);
        return new LoadedAsset(main ?? file, [.. reader.Made]);
    }

    public T Resolve<T>(string reference) => (T)Resolve(reference, typeof(T));

    private void Build(TreeFile file)
    {
        foreach (var stored in file.Objects)
            AddObject(stored);

        // Avatars measure their skeletons, so the transforms come before the resources.
        var components = nodes.OfType<Component>().Zip(file.Objects.SelectMany(stored => stored.Components))
            .ToLookup(pair => pair.First is SceneTransform);
        foreach (var (transform, stored) in components[true])
            ReadSettings(transform, stored.Settings);

        // The list grows as it is read, so a resource can refer to any node but only to resources
        // before it.
        foreach (var stored in file.Resources)
            resources.Add(stored.Make(this));

        foreach (var (component, stored) in components[false])
            ReadSettings(component, stored.Settings);
    }

    private void AddObject(TreeFile.StoredObject stored)
    {
        // A parent must already be in the list: an index that is negative or not yet reached
        // throws, which also rules out cycles.
        var (parent, depth) = stored.Parent is { } place ? (objects[place].Object, objects[place].Depth + 1) : (null, 0);
        // A root counts 0, so depth 256 passes and 257 is refused, the same bound that TreeWriter
        // keeps.
        if (depth > TreeFile.DeepestTree)
            throw new InvalidDataException($"Its objects are nested more than {TreeFile.DeepestTree} deep.");

        var components = Array.ConvertAll(stored.Components, part => StoredTypes.New<Component>(part.Class, "component"));
        if (components is not [SceneTransform transform, .. var others])
            throw new InvalidDataException($"\"{stored.Name}\" has no transform.");

        var made = new SceneObject(stored.Name, transform, parent, active: parent is not null && stored.IsActive)
        {
            Tag = stored.Tag,
        };
        // Recorded before the layer and the other components are set, so that Read can still
        // destroy the tree if they fail.
        objects.Add((made, depth));
        made.Layer = Layers.Named(stored.Layer);
        // An object with a transform and one more component takes three places: if it is node/0,
        // the next object is node/3.
        nodes.AddRange([made, transform, .. others.Select(made.AddComponent)]);
    }

    public object ReadSettings(object owner, JsonObject stored)
    {
        foreach (var setting in Settings.Of(owner.GetType()))
        {
            try
            {
                // The indexer gives null both for a missing name and for a stored null. Only a
                // stored null is assigned, and only where the property may hold null; otherwise
                // the default stays.
                if (stored[setting.Name] is { } value)
                    setting.SetValue(
                        owner, StoredTypes.IsLayerMask(setting) ? ReadMask(value) : ReadValue(value, setting.PropertyType));
                else if (stored.ContainsKey(setting.Name) && nullability.Create(setting).WriteState != NullabilityState.NotNull)
                    setting.SetValue(owner, null);
            }
            catch (Exception error)
            {
                // For nested settings the message gives this setting and the innermost cause; the
                // names between them are in the inner exceptions.
                throw new InvalidDataException($"{setting.Name} of {owner}: {error.GetBaseException().Message}", error);
            }
        }

        return owner;
    }

    private static uint ReadMask(JsonNode stored) => stored.Deserialize<StoredLayerMask>(TreeFile.Options)!.ToMask();

    private object? ReadValue(JsonNode? stored, Type declared)
    {
        var type = Nullable.GetUnderlyingType(declared) ?? declared;
        if (stored is null)
            return null;

        if (StoredTypes.IsScalar(type))
            return stored.Deserialize(type, TreeFile.Options);

        // Scalars are done, so a plain value left here must be the text of a reference; the cast
        // throws for a number.
        if (stored is JsonValue)
            return Resolve((string)stored!, type);

        if (StoredTypes.ElementOf(type) is { } element)
            return ReadList(stored.AsArray(), type, element);

        if (StoredKinds.IsReferredTo(type))
            throw new InvalidDataException($"A {type.Name} can only be referred to.");

        if (Settings.Of(type).Count > 0)
            return ReadSettings(StoredTypes.Blank(type), stored.AsObject());

        return type.IsValueType
            ? ReadStructure(stored, type)
            : throw new InvalidDataException($"{type.Name} declares no settings.");
    }

    private object ReadList(JsonArray stored, Type type, Type element)
    {
        var items = Array.CreateInstance(element, stored.Count);
        for (var i = 0; i < items.Length; i++)
            items.SetValue(ReadValue(stored[i], element), i);

        // A list type is built by its constructor from the finished array: for a List of int,
        // first an int[], then the list.
        return type.IsArray ? items : Activator.CreateInstance(type, [(IEnumerable)items])!;
    }

    private object ReadStructure(JsonNode stored, Type type)
    {
        // The blank stays boxed as an object, so that SetValue changes this one value and not a
        // copy. A field that the JSON lacks is read as null.
        var value = StoredTypes.Blank(type);
        foreach (var (name, field) in StoredTypes.FieldsOf(type))
            field.SetValue(value, ReadValue(stored[name], field.FieldType));

        return value;
    }

    private object Resolve(string reference, Type type)
    {
        // An unknown prefix, an extra slash or an index out of range all give null, which is an
        // instance of no type and so ends in the error below.
        var target = reference.Split('/') switch
        {
            ["node", var place] => nodes.ElementAtOrDefault(int.Parse(place, CultureInfo.InvariantCulture)),
            ["resource", var place] => resources.ElementAtOrDefault(int.Parse(place, CultureInfo.InvariantCulture)),
            _ => null,
        };
        return type.IsInstanceOfType(target) ? target : throw new InvalidDataException($"\"{reference}\" is no {type.Name}.");
    }
}
