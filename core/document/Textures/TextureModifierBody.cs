namespace KelvoCore.Common.SpecificTypes;

/// <summary>What a layer does to its texture. Its ids name elements of the collection that holds the texture.</summary>
public abstract class TextureModifierBody : PlainData<TextureModifierBody>
{
    internal abstract TextureModifierType Type { get; }

    public virtual IEnumerable<string> ColorIds => [];
    public virtual IEnumerable<string> ImageIds => [];
}
