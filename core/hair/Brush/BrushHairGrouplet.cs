/*
 * Stores brush strands in units of one or two, as a tagged union: GroupletType says which kind of
 * body the grouplet has, and a single untyped field holds it. Reading, cloning and saving all
 * switch on the tag and reach the body through checked accessors, so tag and body have to be set
 * together. The two body types hold the strands themselves and convert them one by one.
 */
namespace KelvoCore.Common.SpecificTypes;

public enum BrushHairGroupletType
{
    UnpairedGrouplet,
    PairedGrouplet,
}

/// <summary>One strand or a pair of strands; only the body that <see cref="GroupletType"/> names can be read.</summary>
public sealed class BrushHairGrouplet : Element, IProtobufConvertibleObject<Pb.Specifics.BrushHairGrouplet>
{
    /// <summary>
    /// Holds an UnpairedBrushHairGrouplet or a PairedBrushHairGrouplet, in step with GroupletType.
    /// It is null in a plain new object until FromProtobuf fills it.
    /// </summary>
    private object? body;

    /// <summary>
    /// Setting the tag leaves the body as it was, and BodyOf then throws for the new type. A new
    /// object starts as UnpairedGrouplet, the enum's zero value, even though it has no body yet.
    /// </summary>
    public BrushHairGroupletType GroupletType { get; set; }

    public UnpairedBrushHairGrouplet UnpairedGrouplet =>
        BodyOf<UnpairedBrushHairGrouplet>(BrushHairGroupletType.UnpairedGrouplet, "unpairedGrouplet");

    public PairedBrushHairGrouplet PairedGrouplet =>
        BodyOf<PairedBrushHairGrouplet>(BrushHairGroupletType.PairedGrouplet, "pairedGrouplet");

    /// <summary>
    /// Gives Hair0 before Hair1 for a pair. The switch runs when the property is read, so a missing
    /// body throws there and not during enumeration.
    /// </summary>
    public IEnumerable<BrushHair> Strands => GroupletType switch
    {
        BrushHairGroupletType.UnpairedGrouplet => [UnpairedGrouplet.Hair],
        BrushHairGroupletType.PairedGrouplet => [PairedGrouplet.Hair0, PairedGrouplet.Hair1],
        _ => throw new InvalidOperationException(),
    };

    public static BrushHairGrouplet CreateFromProtobuf(Pb.Specifics.BrushHairGrouplet serialized) =>
        new BrushHairGrouplet().From(serialized);

    /// <summary>
    /// The strand is stored by reference, so the caller and the grouplet share it.
    /// </summary>
    internal static BrushHairGrouplet CreateUnpaired(string id, BrushHair hair) => new()
    {
        Id = id,
        GroupletType = BrushHairGroupletType.UnpairedGrouplet,
        body = new UnpairedBrushHairGrouplet { Hair = hair },
    };

    public BrushHairGrouplet CloneSpecificDeep() => new()
    {
        Id = Id,
        TransferElementInfo = TransferElementInfo,
        GroupletType = GroupletType,
        body = GroupletType switch
        {
            BrushHairGroupletType.UnpairedGrouplet => UnpairedGrouplet.CloneSpecificDeep(),
            BrushHairGroupletType.PairedGrouplet => PairedGrouplet.CloneSpecificDeep(),
            _ => throw UnknownType(),
        },
    };

    /// <summary>
    /// The type argument is spelled out because the arms are bare new() expressions, which give the
    /// compiler no type to infer.
    /// </summary>
    public Pb.Specifics.BrushHairGrouplet ToProtobuf() => WithIdentity<Pb.Specifics.BrushHairGrouplet>(GroupletType switch
    {
        BrushHairGroupletType.UnpairedGrouplet => new() { UnpairedBrushHairGrouplet = UnpairedGrouplet.ToProtobuf() },
        BrushHairGroupletType.PairedGrouplet => new() { PairedBrushHairGrouplet = PairedGrouplet.ToProtobuf() },
        _ => throw UnknownType(),
    });

    public void FromProtobuf(Pb.Specifics.BrushHairGrouplet serialized)
    {
        ReadIdentity(serialized);
        // The unpaired field is tested first. A message with neither body throws, and by then the
        // identity has already been read into this object.
        if (serialized.UnpairedBrushHairGrouplet is { } single)
        {
            GroupletType = BrushHairGroupletType.UnpairedGrouplet;
            body = new UnpairedBrushHairGrouplet().From(single);
        }
        else if (serialized.PairedBrushHairGrouplet is { } pair)
        {
            GroupletType = BrushHairGroupletType.PairedGrouplet;
            body = new PairedBrushHairGrouplet().From(pair);
        }
        else
            throw new Exception("Body does not exist");
    }

    /// <summary>
    /// Tells two failures apart: asking for the wrong kind, and a tag that disagrees with the body.
    /// With the tag at PairedGrouplet, reading UnpairedGrouplet gives "GroupletType is not
    /// UnpairedGrouplet"; with the right tag but a null or differently typed body, the cast yields
    /// null and the second message appears.
    /// </summary>
    private T BodyOf<T>(BrushHairGroupletType type, string name) where T : class
    {
        if (GroupletType != type)
            throw new InvalidOperationException($"GroupletType is not {type}");

        return body as T ?? throw new InvalidOperationException($"Inconsistent state: {name} is null");
    }

    private Exception UnknownType() => new($"Unknown BrushHairGroupletType: {GroupletType}");
}

/// <summary>A single strand.</summary>
public sealed class UnpairedBrushHairGrouplet : IProtobufConvertibleObject<Pb.Specifics.UnpairedBrushHairGrouplet>
{
    /// <summary>
    /// Has to be set before cloning or saving, since both dereference it.
    /// </summary>
    public BrushHair Hair { get; set; } = null!;

    public UnpairedBrushHairGrouplet CloneSpecificDeep() => new() { Hair = Hair.CloneSpecificDeep() };

    public Pb.Specifics.UnpairedBrushHairGrouplet ToProtobuf() => new() { Hair = Hair.ToProtobuf() };

    public void FromProtobuf(Pb.Specifics.UnpairedBrushHairGrouplet serialized) =>
        Hair = new BrushHair().From(serialized.Hair, "UnpairedBrushHairGrouplet.hair");
}

/// <summary>Two strands that are kept together; each is complete in itself.</summary>
public sealed class PairedBrushHairGrouplet : IProtobufConvertibleObject<Pb.Specifics.PairedBrushHairGrouplet>
{
    public BrushHair Hair0 { get; set; } = null!;
    public BrushHair Hair1 { get; set; } = null!;

    public PairedBrushHairGrouplet CloneSpecificDeep() =>
        new() { Hair0 = Hair0.CloneSpecificDeep(), Hair1 = Hair1.CloneSpecificDeep() };

    public Pb.Specifics.PairedBrushHairGrouplet ToProtobuf() => new() { Hair0 = Hair0.ToProtobuf(), Hair1 = Hair1.ToProtobuf() };

    public void FromProtobuf(Pb.Specifics.PairedBrushHairGrouplet serialized)
    {
        // Each strand returns to its own slot, which keeps the order that Strands gives.
        Hair0 = new BrushHair().From(serialized.Hair0, "PairedBrushHairGrouplet.hair_0");
        Hair1 = new BrushHair().From(serialized.Hair1, "PairedBrushHairGrouplet.hair_1");
    }
}
