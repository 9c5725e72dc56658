/*
 * Builds small protobuf messages for the asset kinds and pairs each with a delegate that reads it
 * back from bytes. The properties and Mesh make the larger messages, while All writes the smaller
 * ones inline and lists the whole set for tests that treat the kinds alike. Load and the delegates
 * from Kind both go through BinarySerializationUtil, so a sample takes the path of stored bytes
 * and is not handed over as an object. Nothing is cached, so a test may change a message without
 * touching another's.
 */
using Google.Protobuf;
using Kelvo.Engine;
using KelvoCore.Common;
using KelvoCore.Common.AssetTypes;
using KelvoCore.Common.Types;
using KelvoCore.Common.Types.Serializable;
using KelvoCore.ModelIR.Attachment.Scene;
using KelvoCore.Unsafe;
using static KelvoCore.Tests.Foundation.Geometry;

namespace KelvoCore.Tests.Assets;

/// <summary>A small valid message of every kind of asset, new at each use.</summary>
internal static class SampleAssets
{
    public static Pb.AssetHeader Header => new() { ResourceName = "sample" };

    /// <summary>
    /// Colour keys come in the order c, a, b, and R holds the character code (99, 97, 98), so a
    /// colour can be matched to its key after sorting. The three texture parameters differ in the
    /// default they name: none, an asset id or a global resource id.
    /// </summary>
    public static Pb.Material Material => new()
    {
        AssetHeader = Header,
        ColorParameters = { "cab".Select(c => new Pb.MaterialColorParameter { Key = $"{c}", DefaultValue = new() { R = c } }) },
        FloatParameters = { new Pb.MaterialFloatParameter { Key = "a", DefaultValue = 2 } },
        MatrixParameters = { new Pb.MaterialMatrixParameter { Key = "a", DefaultValue = new() { M03 = 3 } } },
        VectorParameters = { new Pb.MaterialVectorParameter { Key = "a", DefaultValue = new() { W = 4 } } },
        TextureParameters =
        {
            Placed(new() { Key = "none" }),
            Placed(new() { Key = "own", DefaultTextureAssetId = "" }),
            Placed(new() { Key = "global", DefaultGlobalResourceId = "g" }),
        },
    };

    /// <summary>
    /// The two textures cover both sources used here, static and matcap. The matcap numbers differ
    /// from one another except for G and Strength, so most swapped fields would show.
    /// </summary>
    public static Pb.GlobalResourceDefinition Globals => new()
    {
        AssetHeader = Header,
        Textures =
        {
            new Pb.GlobalResourceTexture { Key = "skin", Name = new(), StaticTexture = new() { SourceTextureId = "s" } },
            new Pb.GlobalResourceTexture
            {
                Key = "rim",
                ObjectName = "Rim",
                MatcapTexture = new()
                {
                    SourceTextureId = "m", BaseColor = new() { G = 1 }, Strength = 1, Compression = 2, Rotation = 3, Flip = true,
                },
            },
        },
    };

    public static Pb.PartGroup PartGroup => new()
    {
        AssetHeader = Header,
        MergeKey = "",
        MeshOverrides =
        {
            new Pb.MeshOverride
            {
                // One override with one entry, whose condition has both a positive and a negative
                // flag, so that both lists are read.
                Key = "feet",
                Flags = { "shod" },
                Priority = 2,
                Entries =
                {
                    new Pb.MeshOverrideEntry
                    {
                        MeshId = "m", Condition = new() { PositiveFlags = { "p" }, NegativeFlags = { "n" } },
                    },
                },
            },
        },
    };

    /// <summary>
    /// The root bones are listed as b, a, out of alphabetical order, so a reader that sorts them
    /// gives a different result. The numbers 1 to 5 tell the scalar fields apart.
    /// </summary>
    public static Pb.Attachment Attachment => new()
    {
        AssetHeader = Header,
        VrmSpringBoneAttachment = new()
        {
            Comment = "skirt", StiffnessForce = 1, GravityPower = 2, GravityDir = new() { Y = -1 }, DragForce = 3, HitRadius = 4,
            CenterId = "",
            RootBonesId = { "b", "a" },
            ColliderGroups =
            {
                new Pb.VRMSpringBoneColliderGroup
                {
                    AttachedBoneName = "leg",
                    Colliders = { new Pb.VRMSpringBoneSphereCollider { Offset = new() { X = 1 }, Radius = 5 } },
                },
            },
        },
    };

    /// <summary>
    /// The pose named tall changes bone a alone, which the initial pose also holds; b has no
    /// difference. The map is filled with b before a.
    /// </summary>
    public static Pb.BoneTransformPoseSet PoseSet => new()
    {
        AssetHeader = Header,
        InitialPose = new() { BoneTransforms = { ["b"] = At(1, 2).ToProtobuf(), ["a"] = At(3, 4).ToProtobuf() } },
        BoneTransformPoseDifferences =
        {
            ["tall"] = new()
            {
                BoneTransformDifferences = { ["a"] = new TransformDifference(new(1), new(2), new(3)).ToProtobuf() },
            },
        },
    };

    /// <summary>One mesh in both stored forms.</summary>
    public static Pb.Mesh Mesh(int schemaVersion)
    {
        // The mesh has a single vertex, so the per-vertex arrays below must each hold exactly one
        // element.
        Vector3[] vertices = [new(1, 2, 3)];
        Vector2[] uv = [new(4, 5)];
        // A triangle needs three indices, and 0 is the only one in range for a single vertex,
        // hence the degenerate triangle.
        var submesh = new Submesh { SubmeshKey = "skin", Indices = [0, 0, 0] };
        // Normal deltas stay unset here, while vertices and tangents have one delta each, matching
        // the vertex count.
        var frame = new BlendShapeFrame { Weight = 100, DeltaVertices = [Vector3.UnitX], DeltaTangents = [Vector3.UnitZ] };
        var shape = new BlendShape { CompatKey = "compat", PhysicalKey = "physical", Frames = [frame] };
        // Both forms are filled from the same local values whatever the version, so only
        // SchemaVersion differs between Mesh(2) and Mesh(3). The bone weight is written out twice
        // and must be kept in step: bone 3 at 0.75 and bone 1 at 0.25, which add up to 1. The
        // packed constructor takes four weights first and then four indices.
        return new Pb.Mesh
        {
            AssetHeader = new() { SchemaVersion = schemaVersion },
            VertexAttributes = new()
            {
                Vertices = { vertices.ToKelvo() },
                Uv8 = { uv.ToKelvo() },
                BoneWeights = { new Pb.BoneWeight { BoneIndex0 = 3, Weight0 = 0.75f, BoneIndex3 = 1, Weight3 = 0.25f } },
            },
            BlendShapes = { shape.ToProtobuf() },
            Submeshes = { submesh.ToProtobuf() },
            RawVertexAttributes = new()
            {
                Vertices = vertices.Pack(),
                Uv8 = uv.Pack(),
                BoneWeights = new BoneWeight[] { new(0.75f, 0, 0, 0.25f, 3, 0, 0, 1) }.Pack(),
            },
            RawBlendShape = { shape.ToRawProtobuf() },
            RawSubmesh = { submesh.ToRawProtobuf() },
            SkinningBones = { new Pb.SkinningBone { BoneName = "hips", Bindpose = new() { M13 = -1 } } },
            Bounds = new() { Center = vertices[0].ToKelvo(), Size = (2 * vertices[0]).ToKelvo() },
        };
    }

    /// <summary>
    /// The mesh appears twice, as versions 2 and 3. Each call builds new messages, but a caller
    /// that keeps a pair serializes the same message again and again, so it must not change it. A
    /// new asset kind needs a line here to be covered by tests that loop over this list.
    /// </summary>
    public static IEnumerable<(IMessage Message, Action<byte[]> Read)> All() =>
    [
        Kind<MeshAsset, Pb.Mesh>(Mesh(2)),
        Kind<MeshAsset, Pb.Mesh>(Mesh(3)),
        Kind<Material, Pb.Material>(Material),
        Kind<GlobalResourceDefinition, Pb.GlobalResourceDefinition>(Globals),
        Kind<PartGroup, Pb.PartGroup>(PartGroup),
        Kind<SerializableAttachment, Pb.Attachment>(Attachment),
        Kind<BoneTransformPoseSet, Pb.BoneTransformPoseSet>(PoseSet),
        Kind<SkeletonAsset, Pb.SkeletonAsset>(
            new() { AssetHeader = Header, Skeleton = Tree("R", Tree("A"), Tree("B")).Under("P").ToProtobuf() }),
        Kind<Avatar, Pb.Avatar>(
            new()
            {
                AssetHeader = Header, HumanBoneMap = { ["Hips"] = "a" }, SkeletonBoneMap = { ["a"] = At(0, 1).ToProtobuf() },
            }),
        Kind<Texture, Pb.Texture>(new() { AssetHeader = Header, Usage = Pb.TextureUsage.Ramp, ImageIds = { [30] = "i" } }),
        Kind<Part, Pb.Part>(new() { AssetHeader = Header, MaterialIds = { ["skin"] = "m" }, ObjectName = "Body" }),
        Kind<SharedRecipe, Pb.SharedRecipe>(new() { AssetHeader = Header, PartGroupIds = { "a" } }),
        Kind<BaseModelDefinition, Pb.BaseModelDefinition>(new() { AssetHeader = Header, AvatarId = "a" }),
        Kind<PartGroupDefinition, Pb.PartGroupDefinition>(new() { AssetHeader = Header, AdditionalSkeletonIds = { "a" } }),
    ];

    /// <summary>
    /// Serializes first and then parses, so the limits and errors of the parser apply. P cannot be
    /// changed without T, since T must be convertible from exactly that message type.
    /// </summary>
    public static T Load<T, P>(P message) where T : IProtobufConvertibleAsset<P>, new() where P : IMessage, new() =>
        BinarySerializationUtil.ConvertBytesToAsset<T, P>(message.ToByteArray());

    /// <summary>
    /// Changes the given parameter and returns the same object, which lets it stand inside a
    /// collection initializer. Offset has just X set and scale just Y, so mixing up the two shows.
    /// </summary>
    private static Pb.MaterialTextureParameter Placed(Pb.MaterialTextureParameter parameter)
    {
        parameter.DefaultTextureOffset = new() { X = 1 };
        parameter.DefaultTextureScale = new() { Y = 2 };
        return parameter;
    }

    /// <summary>
    /// Hides T and P inside the delegate, so that kinds of different types fit in one list. The
    /// loaded asset is dropped: callers learn from the delegate only whether it threw. T cannot be
    /// inferred from the message, so call sites name both types.
    /// </summary>
    private static (IMessage, Action<byte[]>) Kind<T, P>(P message)
        where T : IProtobufConvertibleAsset<P>, new() where P : IMessage, new() =>
        (message, bytes => BinarySerializationUtil.ConvertBytesToAsset<T, P>(bytes));
}
