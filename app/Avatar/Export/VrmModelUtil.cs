using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Vrm;
using static Kelvo.Engine.Vrm.BlendShapePreset;

namespace Kelvo;

/// <summary>Makes a VRM model of one of our built avatars: its pose, names, faces and gaze.</summary>
internal static class VrmModelUtil
{
    // The male face uses the same names.
    private const string Face = "Face.M_F00_000_00_Fcl_";
    private const string ComedyEyes = "EyeExtra.M_F00_000_00_EyeExtra_On";
    private const string OtherComedyEyes = "EyeExtra_01.M_F00_000_00_EyeExtra_On";

    /// <summary>A source is the name of a blend shape, which begins with the name of its object.</summary>
    private static readonly (string Name, BlendShapePreset Preset, string[] Sources)[] Clips =
    [
        ("Neutral", Neutral, []),
        ("A", A, [Face + "MTH_A"]),
        ("I", I, [Face + "MTH_I"]),
        ("U", U, [Face + "MTH_U"]),
        ("E", E, [Face + "MTH_E"]),
        ("O", O, [Face + "MTH_O"]),
        ("Blink", Blink, [Face + "EYE_Close"]),
        ("Blink_L", BlinkL, [Face + "EYE_Close_L"]),
        ("Blink_R", BlinkR, [Face + "EYE_Close_R"]),
        ("Angry", Angry, [Face + "ALL_Angry"]),
        ("Fun", Fun, [Face + "ALL_Fun"]),
        ("Joy", Joy, [Face + "ALL_Joy"]),
        ("Sorrow", Sorrow, [Face + "ALL_Sorrow"]),
        ("Surprised", Unknown, [Face + "ALL_Surprised"]),
        ("Extra", Unknown, [Face + "EYE_Extra", ComedyEyes]),
    ];

    /// <summary>Leaves the avatar in the T-pose at the origin, with its meshes and materials named as in the document.</summary>
    public static IEnumerable<object?> Export(SceneObject root, Action<VrmDocument> onTaken)
    {
        var animator = root.GetComponent<Animator>()!;
        BoneNormalizer.TransferTPose(animator.Avatar!, root);
        root.Transform.Position = Vector3.Zero;
        root.Transform.Rotation = Quaternion.Identity;
        AddNameToUnnamedMeshes(root);
        var copy = BoneNormalizer.Execute(root);
        try
        {
            BoneNormalizer.CopyVrmComponents(root, copy);
            RenameDuplicatedMaterialNames(copy.Root);
            copy.Root.AddComponent<FirstPerson>().SetDefaults();
            InsertBlendShapeProxy(copy.Root);
            InsertLookAt(copy.Root, animator);
            foreach (var step in VrmExporter.Export(copy.Root, onTaken))
                yield return step;
        }
        finally
        {
            copy.Root.DestroyNow();
        }
    }

    public static void AddNameToUnnamedMeshes(SceneObject root)
    {
        foreach (var renderer in root.GetComponentsInTree<Renderer>().OrderBy(renderer => renderer is SkinnedRenderer))
        {
            if (renderer.Mesh is { Name: "" } mesh)
                mesh.Name = renderer.Name is "" ? "Mesh" : renderer.Name;
        }
    }

    /// <summary>Many readers find a material's toon settings by its name.</summary>
    public static void RenameDuplicatedMaterialNames(SceneObject root)
    {
        var materials = root.GetComponentsInTree<Renderer>(includeInactive: true)
            .SelectMany(renderer => renderer.Materials).OfType<RenderMaterial>().Distinct().ToList();
        while (materials.GroupBy(material => material.Name).Where(group => group.Count() > 1).ToList() is [_, ..] clashes)
        {
            foreach (var (position, material) in clashes.SelectMany(group => group.Index().Skip(1)))
                material.Name += $"_{position}";
        }
    }

    /// <exception cref="InvalidOperationException">A blend shape is missing.</exception>
    public static void InsertBlendShapeProxy(SceneObject root) => root.AddComponent(new BlendShapeProxy
    {
        Clips = Array.ConvertAll(
            Clips, clip => new BlendShapeClip(clip.Name, clip.Preset, [.. clip.Sources.Select(source => Bind(root, source))])),
    });

    private static void InsertLookAt(SceneObject root, Animator animator)
    {
        root.AddComponent<LookAtHead>();
        root.AddComponent(new LookAtBoneApplier
        {
            LeftEye = EyeBone.Of(animator.GetBone(HumanBone.LeftEye)),
            RightEye = EyeBone.Of(animator.GetBone(HumanBone.RightEye)),
            HorizontalOuter = new(90, 12),
            HorizontalInner = new(90, 8),
            VerticalDown = new(90, 10),
            VerticalUp = new(90, 10),
        });
    }

    private static BlendShapeBinding Bind(SceneObject root, string source)
    {
        var objectName = source[..source.IndexOf('.')];
        var mesh = root.FindChild(objectName)?.GetComponent<SkinnedRenderer>()?.Mesh;
        var index = mesh?.IndexOfBlendShape(source) ?? -1;
        if (index < 0 && source == ComedyEyes)
            index = mesh?.IndexOfBlendShape(OtherComedyEyes) ?? -1;

        return index >= 0
            ? new BlendShapeBinding(objectName, index, 100)
            : throw new InvalidOperationException($"BlendShape '{source}' not found in transform '{objectName}'");
    }
}
