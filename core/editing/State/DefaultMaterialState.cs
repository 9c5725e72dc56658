/*
 * Holds the values of one material in settable properties and hands them to builders through the
 * IMaterialState getters. The getters return the live collections, so edits to them show at once
 * to a reader, but MaterialBuildUtil reads them again only when Revision has risen. The texture
 * states belong to this object and end with it.
 */
using Kelvo.Engine;

namespace KelvoCore.ModelIR.Context.State;

/// <summary>A material state made of plain values.</summary>
public sealed class DefaultMaterialState : IMaterialState
{
    public string Id { get; set; } = "";
    public string Name { get; set; } = "";
    public required string ShaderId { get; set; }
    public int RenderQueue { get; set; }
    public string[] ShaderKeywords { get; set; } = [];
    /// <summary>
    /// MaterialBuildUtil uses only the first element of each array, here and in the other array
    /// maps.
    /// </summary>
    public Dictionary<string, Color[]> ColorArrayParameters { get; init; } = [];
    public Dictionary<string, float[]> FloatArrayParameters { get; init; } = [];
    public Dictionary<string, Matrix4x4[]> MatrixArrayParameters { get; init; } = [];
    public Dictionary<string, ITextureState> TextureParameters { get; init; } = [];
    public Dictionary<string, Vector4[]> VectorArrayParameters { get; init; } = [];
    public required string CacheId { get; set; }
    /// <summary>
    /// Raise it after any edit: if revision 4 was built, a new colour still at 4 is not picked up,
    /// while at 5 it is.
    /// </summary>
    public long Revision { get; set; }

    public string GetName() => Name;

    public string GetId() => Id;

    public string GetShaderId() => ShaderId;

    public int GetRenderQueue() => RenderQueue;

    public string[] GetShaderKeywords() => ShaderKeywords;

    public IReadOnlyDictionary<string, Color[]> GetColorArrayParameters() => ColorArrayParameters;

    public IReadOnlyDictionary<string, float[]> GetFloatArrayParameters() => FloatArrayParameters;

    public IReadOnlyDictionary<string, Matrix4x4[]> GetMatrixArrayParameters() => MatrixArrayParameters;

    public IReadOnlyDictionary<string, ITextureState> GetTextureParameters() => TextureParameters;

    public IReadOnlyDictionary<string, Vector4[]> GetVectorArrayParameters() => VectorArrayParameters;

    /// <summary>
    /// The clone keeps CacheId and Revision, so a builder takes both for the same material until
    /// one of them changes. To edit a value in one copy only, put a new array in its map instead of
    /// writing into the shared one.
    /// </summary>
    public IMaterialState CloneDeep() => new DefaultMaterialState
    {
        Id = Id,
        Name = Name,
        ShaderId = ShaderId,
        RenderQueue = RenderQueue,
        ShaderKeywords = [.. ShaderKeywords],
        ColorArrayParameters = new(ColorArrayParameters),
        FloatArrayParameters = new(FloatArrayParameters),
        MatrixArrayParameters = new(MatrixArrayParameters),
        TextureParameters = TextureParameters.ToDictionary(static slot => slot.Key, static slot => slot.Value.CloneDeep()),
        VectorArrayParameters = new(VectorArrayParameters),
        CacheId = CacheId,
        Revision = Revision,
    };

    public void Dispose()
    {
        // Each slot gives up its own texture reference; engine materials in a builder's cache are
        // not touched.
        foreach (var texture in TextureParameters.Values)
            texture.Dispose();
    }
}
