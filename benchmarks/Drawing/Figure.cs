/*
 * Builds an artificial character and keeps it moving, as a fixed load for timing frames. OnCreated
 * makes the tree of bones and hangs the skinned renderers on it, which all get the same array of
 * bones. Each PoseUpdate then turns every bone. The static members describe bones and motion
 * without a scene, so that the plain loop in FrameMeasures can compute the same kind of matrices
 * from arrays.
 */
using Kelvo.Engine;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Bench.Drawing;

/// <summary>
/// A stand-in with the starter's numbers: 77 renderers, 87 submeshes, 143 bones that all move, 40,000 triangles.
/// </summary>
internal sealed class Figure : Component, IPoseUpdate
{
    public const int BoneCount = 143;

    /// <summary>
    /// 70 strands and 7 parts make 77 renderers, and 87 submeshes of 460 triangles make 40,020. The
    /// highest bone used is 78, for the last strand; a change here must keep it below BoneCount.
    /// </summary>
    private const int Strands = 70;
    private const int Parts = 7;
    private const int Submeshes = 87;
    private const int TrianglesOfASubmesh = 460;

    private readonly SceneObject[] bones = new SceneObject[BoneCount];
    private int frame;

    /// <summary>
    /// The bones that each renderer's vertices follow: three for a strand of hair, forty for a part of the body.
    /// </summary>
    public static int[][] UsedBones { get; } =
        [.. Enumerable.Range(0, Parts + Strands).Select(i => Enumerable.Range(i, i < Parts ? 40 : 3).ToArray())];

    /// <summary>Chains of five, each hanging on an earlier one; -1 for the first bone.</summary>
    public static int ParentOf(int bone) => bone % 5 == 0 && bone > 0 ? bone / 5 : bone - 1;

    /// <summary>
    /// Grows by a thousandth of a radian a frame and starts again after 100: frame 250 gives 0.05.
    /// Neighbouring frames always differ, so no pose can be reused.
    /// </summary>
    public static Quaternion RotationIn(int frame) => Quaternion.CreateFromAxisAngle(Vector3.UnitX, frame % 100 / 1000f);

    public void PoseUpdate()
    {
        var rotation = RotationIn(++frame);
        foreach (var bone in bones)
            bone.Transform.LocalRotation = rotation;
    }

    protected override void OnCreated()
    {
        for (var i = 0; i < BoneCount; i++)
        {
            // A parent's index is always lower than its child's, so the parent exists already:
            // bone 5 hangs on 1, bone 6 on 5, bone 10 on 2.
            bones[i] = new SceneObject("Bone", i == 0 ? Owner : bones[ParentOf(i)]);
            bones[i].Transform.LocalPosition = Vector3.UnitY / 20;
        }

        var hair = Toon();
        for (var i = 0; i < UsedBones.Length; i++)
        {
            // The first part takes all the submeshes left over: 87 - 77 + 1 = 11, while the other
            // 76 renderers have one each.
            var submeshes = i == 0 ? Submeshes - UsedBones.Length + 1 : 1;
            // Each submesh of the body gets its own material, while all strands share one.
            RenderMaterial[] materials = i < Parts ? [.. Enumerable.Range(0, submeshes).Select(_ => Toon())] : [hair];
            new SceneObject("Part", Owner).AddComponent(
                new SkinnedRenderer { Mesh = MeshOn(UsedBones[i], submeshes), Materials = materials, Bones = bones });
        }
    }

    private static RenderMaterial Toon()
    {
        var material = new RenderMaterial(Shader.ToonName);
        var texture = new Texture2D(4, 4);
        material.SetTexture("_MainTex", texture);
        material.SetTexture("_ShadeTexture", texture);
        material.SetFloat("_OutlineWidthMode", 1);
        ToonMaterial.Validate(material, isBlendModeChangedByUser: true);
        return material;
    }

    private static GpuMesh MeshOn(int[] used, int submeshes)
    {
        // The seed is the renderer's first bone, so its shape is the same in each figure, yet
        // differs from that of other renderers.
        var random = new Random(used[0]);
        // Triangles share no vertices, and each submesh draws this same list. The numbers also
        // deal out the bones in turn: on a strand, the corners of a triangle follow three
        // different bones.
        var corners = Enumerable.Range(0, 3 * TrianglesOfASubmesh).ToArray();
        var mesh = new GpuMesh("Part")
        {
            Vertices = Array.ConvertAll(
                corners, _ => new Vector3(random.NextSingle(), random.NextSingle(), random.NextSingle()) / 10),
            BoneWeights = Array.ConvertAll(corners, i => BoneWeight.Rigid(used[i % used.Length])),
            BindPoses = [.. Enumerable.Repeat(Matrix4x4.Identity, BoneCount)],
        };
        for (var i = 0; i < submeshes; i++)
            mesh.SetSubmesh(i, corners);

        return mesh;
    }
}
