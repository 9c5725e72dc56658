namespace KelvoCore.Common.SpecificTypes;

/// <summary>A strand's overrides of its group's settings; <see cref="ResolvedStrand"/> lays them over the group's.</summary>
public abstract class HairStrandSettings<TShape> where TShape : HairStrandShape<TShape>
{
    /// <summary>Empty leaves the material to the group.</summary>
    public string MaterialId { get; set; } = null!;

    public HairTextureParameterSet TextureParameterSet { get; set; } = null!;
    public TShape HairParameterSet { get; set; } = null!;

    private protected T CopyInto<T>(T copy) where T : HairStrandSettings<TShape>
    {
        copy.MaterialId = MaterialId;
        copy.TextureParameterSet = TextureParameterSet.CloneSpecificDeep();
        copy.HairParameterSet = HairParameterSet.CloneSpecificDeep();
        return copy;
    }
}
