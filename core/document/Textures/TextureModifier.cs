/*
 * Represents one layer of a texture as an id, a priority and a body that holds the settings of its
 * kind. The constructor and FromProtobuf derive Type from the body, and BodyAs checks that the two
 * still agree whenever a body is read. Storing and CloneSpecificDeep go through that check, while
 * CloneDeep bypasses it. A new kind of layer needs an enum member, a body class, an accessor and
 * an arm in both conversions.
 */
namespace KelvoCore.Common.SpecificTypes;

public enum TextureModifierType
{
    ColorOverlayModifier,
    TextureOverlayModifier,
    MatcapWarpModifier,
    AlphaMaskModifier,
    SkinGradationMapModifier,
}

/// <summary>One layer of a texture; only the body that <see cref="Type"/> names can be read.</summary>
public sealed class TextureModifier : IProtobufConvertibleObject<Pb.Specifics.TextureModifier>, IComparable<TextureModifier>
{
    /// <summary>
    /// Null until the constructor or FromProtobuf sets it; read it through BodyAs, which also
    /// checks Type.
    /// </summary>
    private TextureModifierBody? body;

    public string Id { get; set; } = null!;
    public int Priority { get; set; }
    /// <summary>
    /// Setting this does not change the body. If a colour overlay layer is set to
    /// AlphaMaskModifier, both accessors throw: one because the types differ, the other because the
    /// body is of another class.
    /// </summary>
    public TextureModifierType Type { get; set; }

    public ColorOverlayModifier ColorOverlayModifier => BodyAs<ColorOverlayModifier>();
    public TextureOverlayModifier TextureOverlayModifier => BodyAs<TextureOverlayModifier>();
    public MatcapWarpModifier MatcapWarpModifier => BodyAs<MatcapWarpModifier>();
    public AlphaMaskModifier AlphaMaskModifier => BodyAs<AlphaMaskModifier>();
    public SkinGradationMapModifier SkinGradationMapModifier => BodyAs<SkinGradationMapModifier>();

    /// <summary>The body of whichever type the layer has.</summary>
    public TextureModifierBody Body => BodyAs<TextureModifierBody>();

    public TextureModifier()
    {
    }

    public TextureModifier(string id, int priority, TextureModifierBody modifier)
    {
        Id = id;
        Priority = priority;
        Type = modifier.Type;
        body = modifier;
    }

    /// <summary>The order in which layers apply: by priority, then by id.</summary>
    public int CompareTo(TextureModifier? other)
    {
        // A null sorts before any layer, as is the convention for IComparable.
        if (other is null)
            return 1;

        // The id only breaks ties: a layer "a" of priority 5 comes after a layer "b" of priority
        // 2, but before "b" if both have priority 2.
        return Priority != other.Priority
            ? Priority.CompareTo(other.Priority)
            : StringComparer.CurrentCulture.Compare(Id, other.Id);
    }

    /// <summary>
    /// Reads Body, so it throws when the body is missing or disagrees with Type.
    /// </summary>
    public TextureModifier CloneSpecificDeep() => new(Id, Priority, Body.CloneSpecificDeep());

    /// <summary>Copies the layer as it is, even where its type and its body disagree.</summary>
    public TextureModifier CloneDeep() => new() { Id = Id, Priority = Priority, Type = Type, body = body?.CloneSpecificDeep() };

    /// <summary>
    /// Type is not written; the body field that is set in the message tells the kind when it is
    /// read back.
    /// </summary>
    public Pb.Specifics.TextureModifier ToProtobuf() => Body switch
    {
        ColorOverlayModifier overlay => new() { Id = Id, Priority = Priority, ColorOverlayModifier = overlay.ToProtobuf() },
        TextureOverlayModifier overlay => new() { Id = Id, Priority = Priority, TextureOverlayModifier = overlay.ToProtobuf() },
        MatcapWarpModifier warp => new() { Id = Id, Priority = Priority, MatcapWarpModifier = warp.ToProtobuf() },
        AlphaMaskModifier mask => new() { Id = Id, Priority = Priority, AlphaMaskModifier = mask.ToProtobuf() },
        SkinGradationMapModifier map => new() { Id = Id, Priority = Priority, SkinGradationMapModifier = map.ToProtobuf() },
        _ => throw new InvalidOperationException("The texture modifier has no body."),
    };

    public void FromProtobuf(Pb.Specifics.TextureModifier serialized)
    {
        Id = serialized.Id;
        Priority = serialized.Priority;
        body = serialized switch
        {
            { ColorOverlayModifier: { } overlay } => new ColorOverlayModifier().From(overlay),
            { TextureOverlayModifier: { } overlay } => new TextureOverlayModifier().From(overlay),
            { MatcapWarpModifier: { } warp } => new MatcapWarpModifier().From(warp),
            { AlphaMaskModifier: { } mask } => new AlphaMaskModifier().From(mask),
            { SkinGradationMapModifier: { } map } => new SkinGradationMapModifier().From(map),
            _ => throw new InvalidOperationException("The stored texture modifier has no body."),
        };
        // Taken from the body just read, so the two agree whatever Type was before.
        Type = body.Type;
    }

    /// <summary>
    /// For the base type the class test accepts every kind of body, so the comparison of types is
    /// what catches a mismatch; a null body fails the class test.
    /// </summary>
    private T BodyAs<T>() where T : TextureModifierBody =>
        body is T typed && typed.Type == Type ? typed : throw new InvalidOperationException();
}
