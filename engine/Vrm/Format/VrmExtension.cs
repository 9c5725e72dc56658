using System.Text.Json.Serialization;

namespace Kelvo.Engine.Vrm;

// These classes mirror the JSON of the VRM 0.x standard, its misspellings included. An index of −1 stands for none.

/// <summary>What the extension "VRM" adds to a glTF file to make its model an avatar.</summary>
public sealed class VrmExtension
{
    public string ExporterVersion { get; set; } = "";

    public string SpecVersion { get; set; } = "0.0";

    public VrmMeta Meta { get; set; } = new();

    [JsonInclude]
    internal VrmHumanoid Humanoid { get; set; } = new();

    [JsonInclude]
    internal VrmFirstPerson FirstPerson { get; set; } = new();

    [JsonInclude]
    internal VrmBlendShapeMaster BlendShapeMaster { get; set; } = new();

    [JsonInclude]
    internal VrmSecondaryAnimation SecondaryAnimation { get; set; } = new();

    /// <summary>One for each material of the file, in their order.</summary>
    [JsonInclude]
    internal VrmMaterial[] MaterialProperties { get; set; } = [];
}

/// <summary>Who made an avatar and what others may do with it; unless it is told otherwise, nothing.</summary>
public sealed class VrmMeta
{
    public string Title { get; set; } = "";
    public string Version { get; set; } = "";
    public string Author { get; set; } = "";
    public string ContactInformation { get; set; } = "";
    public string Reference { get; set; } = "";

    /// <summary>The thumbnail, among the file's textures.</summary>
    public int? Texture { get; set; }

    public string AllowedUserName { get; set; } = "OnlyAuthor";
    public string ViolentUssageName { get; set; } = "Disallow";
    public string SexualUssageName { get; set; } = "Disallow";
    public string CommercialUssageName { get; set; } = "Disallow";
    public string OtherPermissionUrl { get; set; } = "";
    public string LicenseName { get; set; } = "Redistribution_Prohibited";
    public string OtherLicenseUrl { get; set; } = "";
}

/// <summary>The human bones. The other values tune other programs' rigs; ours has no use for them.</summary>
internal sealed class VrmHumanoid
{
    public VrmHumanBone[] HumanBones { get; set; } = [];
    public float ArmStretch { get; set; }
    public float LegStretch { get; set; }
    public float UpperArmTwist { get; set; } = 0.5f;
    public float LowerArmTwist { get; set; } = 0.2f;
    public float UpperLegTwist { get; set; } = 0.1f;
    public float LowerLegTwist { get; set; } = 1;
    public float FeetSpacing { get; set; }
    public bool HasTranslationDoF { get; set; }
}

internal sealed record VrmHumanBone(string Bone = "", int Node = -1, bool UseDefaultValues = true);

internal sealed class VrmFirstPerson
{
    public int FirstPersonBone { get; set; } = -1;
    public VrmVector FirstPersonBoneOffset { get; set; }
    public VrmMeshAnnotation[] MeshAnnotations { get; set; } = [];
    public string LookAtTypeName { get; set; } = "Bone";
    public VrmDegreeMap LookAtHorizontalInner { get; set; } = new();
    public VrmDegreeMap LookAtHorizontalOuter { get; set; } = new();
    public VrmDegreeMap LookAtVerticalDown { get; set; } = new();
    public VrmDegreeMap LookAtVerticalUp { get; set; } = new();
}

internal sealed record VrmMeshAnnotation(int Mesh = -1, string FirstPersonFlag = "Auto");

internal sealed record VrmDegreeMap(float XRange = 90, float YRange = 10)
{
    /// <summary>Time, value and both tangents of each key: a straight line.</summary>
    public float[] Curve { get; set; } = [0, 0, 0, 1, 1, 1, 1, 0];
}

internal sealed class VrmBlendShapeMaster
{
    public VrmBlendShapeGroup[] BlendShapeGroups { get; set; } = [];
}

internal sealed class VrmBlendShapeGroup
{
    public string Name { get; set; } = "";
    public string PresetName { get; set; } = "unknown";
    public VrmBlendShapeBind[] Binds { get; set; } = [];
    public VrmMaterialValue[] MaterialValues { get; set; } = [];
    public bool IsBinary { get; set; }
}

internal sealed record VrmBlendShapeBind(int Mesh = -1, int Index = -1, float Weight = 0);

internal sealed record VrmMaterialValue(string MaterialName = "", string PropertyName = "", float[]? TargetValue = null);

internal sealed class VrmSecondaryAnimation
{
    public VrmSpring[] BoneGroups { get; set; } = [];
    public VrmColliderGroup[] ColliderGroups { get; set; } = [];
}

internal sealed class VrmSpring
{
    public string Comment { get; set; } = "";
    public float Stiffiness { get; set; }
    public float GravityPower { get; set; }
    public VrmVector GravityDir { get; set; } = new(0, -1, 0);
    public float DragForce { get; set; }
    public int Center { get; set; } = -1;
    public float HitRadius { get; set; }
    public int[] Bones { get; set; } = [];
    public int[] ColliderGroups { get; set; } = [];
}

internal sealed class VrmColliderGroup
{
    public int Node { get; set; } = -1;
    public VrmCollider[] Colliders { get; set; } = [];
}

internal readonly record struct VrmCollider(VrmVector Offset, float Radius);

/// <summary>Colours and texture placements are as our materials hold them: sRGB, and v counted from the bottom.</summary>
internal sealed class VrmMaterial
{
    public const string PlainShader = "VRM_USE_GLTFSHADER";

    public string Name { get; set; } = "";
    public string Shader { get; set; } = PlainShader;
    public int RenderQueue { get; set; } = -1;
    public Dictionary<string, float> FloatProperties { get; set; } = [];

    /// <summary>Under the name of a texture: its offset, then its scale.</summary>
    public Dictionary<string, float[]> VectorProperties { get; set; } = [];

    public Dictionary<string, int> TextureProperties { get; set; } = [];
    public Dictionary<string, bool> KeywordMap { get; set; } = [];
    public Dictionary<string, string> TagMap { get; set; } = [];
}

/// <summary>
/// Unlike the glTF around it, the extension keeps its vectors left-handed with +Z ahead: they are not mirrored.
/// </summary>
internal readonly record struct VrmVector(float X, float Y, float Z)
{
    public static implicit operator VrmVector(Vector3 vector) => new(vector.X, vector.Y, vector.Z);

    public static implicit operator Vector3(VrmVector vector) => new(vector.X, vector.Y, vector.Z);
}
