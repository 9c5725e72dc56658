/*
 * Keeps one material node and its parameter set in step with the document while the ids of both
 * stay the same. AddTo and RemoveFrom put the pair into a graph and take it out again. SetUp works
 * out each parameter from the asset's default and the winning override, and remembers which
 * texture element won for each texture name. RefreshTextures relies on that memory, so SetUp must
 * have run before it. Both write into the one parameter set, which the node refers to by id.
 */
using Kelvo.Engine;
using KelvoCore.Common.AssetTypes;
using KelvoCore.Common.SpecificTypes;
using KelvoCore.ModelGraph;
using CommonElements = KelvoCore.Common.SpecificTypes.Common;
using MaterialAsset = KelvoCore.Common.AssetTypes.Material;
using MaterialElement = KelvoCore.Common.SpecificTypes.Material;
using MaterialNode = KelvoCore.ModelGraph.Material;

namespace KelvoCore.Editing;

/// <summary>
/// A material node with its parameter set. The asset says which parameters there are and gives their defaults; material
/// elements of the document override single ones, later elements winning.
/// </summary>
internal sealed class BuiltMaterial(MaterialAsset asset)
{
    private readonly ObjectSet parameters = new(new ObjectSetId(UniqueId.Next()));
    /// <summary>
    /// Filled by SetUp with the winning texture element for each texture name; null means that the
    /// asset's default applies. RefreshTextures indexes it without a check, so a name that SetUp
    /// has not reached throws.
    /// </summary>
    private readonly Dictionary<string, string?> textureElementIds = [];
    /// <summary>
    /// Names join this set and are not taken out. Colors, floats, matrices and vectors share it, so
    /// SetValues filters it by the defaults of the kind in hand.
    /// </summary>
    private readonly HashSet<string> everOverridden = [];
    private bool isSetUp;

    public MaterialId Id { get; } = new(UniqueId.Next());

    public void AddTo(Graph graph)
    {
        graph.MaterialCollection.Add(new MaterialNode(Id)
        {
            Name = asset.ObjectName,
            ShaderId = new ShaderId(asset.ShaderId),
            RenderQueue = asset.RenderQueue,
            ShaderKeywords = asset.ShaderKeywords,
            ParameterObjectSetId = parameters.Id,
        });
        graph.ObjectSetCollection.Add(parameters);
    }

    public void RemoveFrom(Graph graph)
    {
        graph.ObjectSetCollection.Remove(parameters.Id);
        graph.MaterialCollection.Remove(Id);
    }

    /// <summary>Brings every parameter up to date; only those whose value differs count as changes.</summary>
    public void SetUp(BuildPass pass, CollectionAssociated<MaterialElement>[] elements)
    {
        SetValues(asset.ColorParameters, elements, static element => element.ColorOverrideParameters,
            static (common, id) => common.Colors[id].Value, (name, value) => parameters.Set(new ObjectSetColorKey(name), value));
        SetValues(asset.FloatParameters, elements, static element => element.FloatOverrideParameters,
            static (common, id) => common.Floats[id].Value, (name, value) => parameters.Set(new ObjectSetFloatKey(name), value));
        SetValues(asset.MatrixParameters, elements, static element => element.MatrixOverrideParameters,
            static (common, id) => common.Matrices[id].Value,
            (name, value) => parameters.Set(new ObjectSetMatrixKey(name), value));
        SetValues(asset.VectorParameters, elements, static element => element.VectorOverrideParameters,
            static (common, id) => common.Vectors[id].Value,
            (name, value) => parameters.Set(new ObjectSetVectorKey(name), value));
        // Set only once all four kinds of value are written: if one of them throws, the next SetUp
        // goes through the full defaults again. The textures below do not depend on the flag,
        // since each call redoes them all.
        isSetUp = true;

        foreach (var (name, parameter) in asset.TextureParameters)
        {
            // UseDefault has to be filtered out here, because TextureElementIdOf takes any status
            // other than SpecificOverride for a global resource.
            var winner = FindOverride(elements, name, static element => element.TextureOverrideParameters,
                static candidate => candidate.Status != TextureParameterOverrideStatus.UseDefault);
            SetTexture(pass, name, parameter, textureElementIds[name] = TextureElementIdOf(pass, winner?.Data));
        }
    }

    /// <summary>
    /// Asks again for the textures of the last <see cref="SetUp"/>: they live only while some material does, and a rebuilt chain
    /// of layers has a new id. One that has left the document gives way to the asset's default.
    /// </summary>
    public void RefreshTextures(BuildPass pass)
    {
        foreach (var (name, parameter) in asset.TextureParameters)
        {
            var elementId = textureElementIds[name];
            // The stored id is left as it is when its element is gone, so a later refresh returns
            // to that element if it has been built again.
            var isThere = elementId is not null && pass.Builders.GraphTextureBuilder.HasBuilt(elementId);
            SetTexture(pass, name, parameter, isThere ? elementId : null);
        }
    }

    private void SetTexture(BuildPass pass, string name, MaterialTextureParameter parameter, string? elementId)
    {
        var textures = pass.Builders.GraphTextureBuilder;
        // An element id takes precedence; only without one does the asset's reference type decide.
        // None writes a null texture under the name, which replaces whatever an earlier pass had
        // set there.
        var texture = elementId is not null ? textures.GetSpecificGraphId(elementId) : parameter.Type switch
        {
            MaterialTextureParameterReferenceType.None => null,
            MaterialTextureParameterReferenceType.Asset =>
                textures.EnsureAndGetDefaultGraphId(pass, parameter.DefaultTextureAssetId),
            MaterialTextureParameterReferenceType.GlobalResource =>
                textures.GetSpecificGraphId(GlobalTextureId(pass, parameter.DefaultGlobalResourceId)),
            _ => throw new InvalidOperationException(),
        };
        parameters.Set(new ObjectSetTextureKey(name), texture);
    }

    private static string? TextureElementIdOf(BuildPass pass, TextureParameterOverride? texture) => texture?.Status switch
    {
        null => null,
        TextureParameterOverrideStatus.SpecificOverride => texture.SpecificOverrideId,
        _ => GlobalTextureId(pass, texture.GlobalResourceOverrideId),
    };

    // Also for the materials of presets, the global textures are those of the base collection.
    private static string GlobalTextureId(BuildPass pass, string resourceId) =>
        pass.BaseCollection.Global.Textures[resourceId].Id;

    /// <summary>
    /// The first run writes all defaults or their overrides; later runs write only names that have
    /// at some time had an active override. Old names matter when an override goes away: if a
    /// default of 0.5 was overridden to 0.8 and the override is then dropped, the name is still in
    /// everOverridden, no winner is found and 0.5 is written back. Going by the present overrides
    /// alone would leave 0.8 standing.
    /// </summary>
    private void SetValues<TParameter, TValue>(
        OrderedDictionary<string, TParameter> defaults,
        CollectionAssociated<MaterialElement>[] elements,
        Func<MaterialElement, IReadOnlyDictionary<string, ParameterOverride>> overridesOf,
        Func<CommonElements, string, TValue> valueOf,
        Action<string, TValue> set)
        where TParameter : MaterialValueParameter<TValue>
        where TValue : struct
    {
        // A material has dozens of parameters and few overrides; one that has never had any keeps its first value.
        foreach (var (_, element) in elements)
        {
            foreach (var (name, candidate) in overridesOf(element))
            {
                if (IsActive(candidate))
                    everOverridden.Add(name);
            }
        }

        // An override for a name that the asset does not list has no effect: neither branch yields
        // a name outside the defaults.
        foreach (var name in isSetUp ? everOverridden.Where(defaults.ContainsKey) : defaults.Keys)
        {
            set(name, FindOverride(elements, name, overridesOf, IsActive) is var (collection, winner)
                ? valueOf(collection.Common, winner.OverrideValueId)
                : defaults[name].DefaultValue);
        }

        static bool IsActive(ParameterOverride candidate) => candidate.Status != NonRemovableOverrideStatus.UseDefault;
    }

    /// <summary>
    /// Keeps the last active candidate. For red, blue and then UseDefault the result is blue, with
    /// one warning: an inactive entry is skipped and does not cancel an earlier one. The collection
    /// comes back with the winner because a value id is looked up in the collection that holds the
    /// override. The result is null when no element has an active override.
    /// </summary>
    private static CollectionAssociated<TOverride>? FindOverride<TOverride>(
        CollectionAssociated<MaterialElement>[] elements,
        string name,
        Func<MaterialElement, IReadOnlyDictionary<string, TOverride>> overridesOf,
        Func<TOverride, bool> isActive)
    {
        CollectionAssociated<TOverride>? winner = null;
        foreach (var (collection, element) in elements)
        {
            if (!overridesOf(element).TryGetValue(name, out var candidate) || !isActive(candidate))
                continue;

            if (winner is not null)
                Log.Warning($"Merge collision for key: {name}");

            winner = new(collection, candidate);
        }

        return winner;
    }
}
