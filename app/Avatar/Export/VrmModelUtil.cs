/*
 * Turns a built avatar into a VRM document in steps that the caller spreads over frames. Export
 * poses the source object, names its meshes, has BoneNormalizer make a copy, and gives that copy
 * the VRM components before VrmExporter reads it. The source stays changed, while the copy lives
 * only as long as the steps.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Vrm;
using KelvoCore.ModelIR.Builder.Scene;

namespace Kelvo;

/// <summary>Makes a VRM model of one of our built avatars: its pose, names, faces and gaze.</summary>
internal static class VrmModelUtil
{
    /// <summary>Leaves the avatar in the T-pose at the origin, with its meshes and materials named as in the document.</summary>
    public static IEnumerable<object?> Export(SceneObject root, Action<VrmDocument> onTaken)
    {
        // VrmExport.CheckBuilt has already thrown if the animator or its avatar is missing, which
        // the null-forgiving marks rely on.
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
            // Runs as well when the caller disposes the steps halfway, so a stopped export leaves
            // no copy in the scene.
            copy.Root.DestroyNow();
        }
    }

    public static void AddNameToUnnamedMeshes(SceneObject root)
    {
        // False sorts before true, so a mesh shared by a plain and a skinned renderer takes the
        // plain one's name.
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
        // The first of each clash keeps its name, so three materials named Hair become Hair,
        // Hair_1 and Hair_2. A new name can meet one that was there already, hence the loop until
        // no name occurs twice.
        while (materials.GroupBy(material => material.Name).Where(group => group.Count() > 1).ToList() is [_, ..] clashes)
        {
            foreach (var (position, material) in clashes.SelectMany(group => group.Index().Skip(1)))
                material.Name += $"_{position}";
        }
    }

    /// <exception cref="InvalidOperationException">A blend shape is missing.</exception>
    public static void InsertBlendShapeProxy(SceneObject root) => root.AddComponent(new BlendShapeProxy
    {
        Clips =
        [
            new BlendShapeClip("Neutral", BlendShapePreset.Neutral, []),
            .. FaceExpression.All.Select(expression => new BlendShapeClip(
                expression.VrmName, expression.Preset, [.. expression.Shapes.Select(shape => Bind(root, shape))])),
        ],
    });

    /// <summary>
    /// The eye bones are looked up through the source avatar's animator, although the components go
    /// on the copy.
    /// </summary>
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

    private static BlendShapeBinding Bind(SceneObject root, string shape)
    {
        // For "Face.Smile" the object is Face, while the whole string is looked up in its mesh. A
        // shape must contain a dot, since IndexOf otherwise gives -1 and the range throws.
        var objectName = shape[..shape.IndexOf('.')];
        var mesh = root.FindChild(objectName)?.GetComponent<SkinnedRenderer>()?.Mesh;
        return mesh is not null && FaceExpression.IndexOf(shape, mesh) is >= 0 and var index
            ? new BlendShapeBinding(objectName, index, 100)
            : throw new InvalidOperationException($"BlendShape '{shape}' not found in transform '{objectName}'");
    }
}
