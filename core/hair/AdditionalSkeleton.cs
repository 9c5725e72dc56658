namespace KelvoCore.Common.SpecificTypes;

/// <summary>The bone trees that a collection hangs under bones of the base skeleton, by id.</summary>
public sealed class AdditionalSkeleton : IProtobufConvertibleObject<Pb.Specifics.AdditionalSkeleton>
{
    public OrderedDictionary<string, Types.Skeleton> Skeletons { get; private init; } = [];

    public static AdditionalSkeleton CreateEmpty() => new();

    public AdditionalSkeleton CloneSpecificDeep() => new() { Skeletons = Skeletons.MapValues(skeleton => skeleton.CloneDeep()) };

    public Pb.Specifics.AdditionalSkeleton ToProtobuf() =>
        new() { Skeletons = { Skeletons.MapValues(skeleton => skeleton.ToProtobuf()) } };

    public void FromProtobuf(Pb.Specifics.AdditionalSkeleton serialized) => ReadInto(Skeletons, serialized.Skeletons);
}
