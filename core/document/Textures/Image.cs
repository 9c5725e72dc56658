/*
 * Wraps one of two kinds of picture, a catalogue asset or embedded pixels, under a single
 * identity. Type and the private body are set together by the factories and by FromProtobuf, and
 * the typed accessors check both. Updating, cloning and storing first branch on the kind and then
 * go through those accessors, so a body that does not match Type throws instead of being misread.
 */
using KelvoCore.Common.AssetTypes;

namespace KelvoCore.Common.SpecificTypes;

public enum ImageType
{
    AssetImage,
    EmbeddedImage,
}

/// <summary>A picture that textures use; only the body that <see cref="Type"/> names can be read.</summary>
public sealed class Image : Element, IProtobufConvertibleObject<Pb.Specifics.Image>
{
    /// <summary>
    /// An AssetImage or an EmbeddedImage, in step with Type; null on a new instance until it is
    /// filled.
    /// </summary>
    private object? body;

    public ImageType Type { get; set; }

    public AssetImage AssetImage =>
        Type == ImageType.AssetImage && body is AssetImage image ? image : throw new InvalidOperationException();

    public EmbeddedImage EmbeddedImage =>
        Type == ImageType.EmbeddedImage && body is EmbeddedImage image ? image : throw new InvalidOperationException();

    private bool IsEmbedded => Type == ImageType.EmbeddedImage;

    public static Image CreateAssetImage(AssetImage assetImage, ReproductiveRandomIdGenerator reproductiveRandomIdGenerator)
    {
        // Checked before GetNext, so a refused call does not draw an id from the sequence.
        ArgumentNullException.ThrowIfNull(assetImage);
        return new Image { Id = reproductiveRandomIdGenerator.GetNext(), Type = ImageType.AssetImage, body = assetImage };
    }

    internal static Image CreateEmbeddedImage(string id, EmbeddedImage embeddedImage) =>
        new() { Id = id, Type = ImageType.EmbeddedImage, body = embeddedImage };

    public void UpdateAssets(AssetUpdateInfo updateInfo)
    {
        // Embedded pixels refer to no catalogue asset, and reading AssetImage on them would throw.
        if (!IsEmbedded)
            AssetImage.UpdateAssets(updateInfo);
    }

    public Image CloneSpecificDeep()
    {
        var copy = (Image)MemberwiseClone();
        // The memberwise copy keeps the id and still points at this image's body, so the body is
        // replaced by its own clone.
        copy.body = IsEmbedded ? EmbeddedImage.CloneSpecificDeep() : AssetImage.CloneSpecificDeep();
        return copy;
    }

    public Pb.Specifics.Image ToProtobuf() => WithIdentity<Pb.Specifics.Image>(
        IsEmbedded ? new() { EmbeddedImage = EmbeddedImage.ToProtobuf() } : new() { AssetImage = AssetImage.ToProtobuf() });

    public void FromProtobuf(Pb.Specifics.Image serialized)
    {
        ReadIdentity(serialized);
        (Type, body) = serialized switch
        {
            { EmbeddedImage: { } image } => (ImageType.EmbeddedImage, (object)new EmbeddedImage().From(image)),
            { AssetImage: { } image } => (ImageType.AssetImage, new AssetImage().From(image)),
            _ => throw new InvalidOperationException("The image has no body."),
        };
    }
}
