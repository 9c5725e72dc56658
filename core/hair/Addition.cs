/*
 * Passes cloning and conversion on to its two halves, so a clone shares neither of them with its
 * source.
 */
namespace KelvoCore.Common.SpecificTypes;

/// <summary>What a collection adds on top of the base body: skeletons and hair.</summary>
public sealed class Addition : IProtobufConvertibleObject<Pb.Specifics.Addition>
{
    /// <summary>
    /// Null after a bare constructor call: use CreateEmpty, an initializer or FromProtobuf before
    /// anything else.
    /// </summary>
    public AdditionalSkeleton Skeleton { get; set; } = null!;
    public Hair Hair { get; set; } = null!;

    public static Addition CreateEmpty() => new() { Skeleton = AdditionalSkeleton.CreateEmpty(), Hair = Hair.CreateEmpty() };

    public Addition CloneSpecificDeep() => new() { Skeleton = Skeleton.CloneSpecificDeep(), Hair = Hair.CloneSpecificDeep() };

    public Pb.Specifics.Addition ToProtobuf() => new() { Skeleton = Skeleton.ToProtobuf(), Hair = Hair.ToProtobuf() };

    /// <summary>
    /// Puts new objects in place of both halves, so references taken earlier no longer belong to
    /// this addition.
    /// </summary>
    public void FromProtobuf(Pb.Specifics.Addition serialized)
    {
        Skeleton = new AdditionalSkeleton().From(serialized.Skeleton, "Addition.skeleton");
        Hair = new Hair().From(serialized.Hair, "Addition.hair");
    }
}
