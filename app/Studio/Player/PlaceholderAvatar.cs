/*
 * Builds a humanoid figure in code, as one skinned mesh made of capsules that each follow a single
 * bone. Create adds the trunk, then both sides, and Finish turns the collected lists into the
 * mesh, its renderer and the animator. The steps share the bone table and the vertex lists, so
 * their order matters: a parent bone must exist before its child, a bone before its capsule, and
 * Finish must come last.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;
using static Kelvo.Engine.Animation.HumanBone;

namespace Kelvo.Studio.Player;

/// <summary>The pale jointed doll that stands in for a character until its model has arrived.</summary>
public sealed class PlaceholderAvatar
{
    private const int Segments = 20;
    /// <summary>
    /// Counts the rings from pole to equator, both included. Latitude is divided by this number
    /// less one, so it must be at least 2; 7 gives steps of 15 degrees.
    /// </summary>
    private const int RingsOfCap = 7;

    private readonly SceneObject root;
    /// <summary>
    /// The order of entries doubles as the bone index of the mesh: weights, bind poses and the
    /// renderer's bones all follow it, so nothing may be removed or replaced by another order.
    /// </summary>
    private readonly Dictionary<HumanBone, SceneObject> bones = [];
    private readonly List<Vector3> vertices = [];
    private readonly List<Vector3> normals = [];
    private readonly List<BoneWeight> weights = [];
    /// <summary>
    /// Both lists hold indices into the same vertices; they differ only in the material that draws
    /// them.
    /// </summary>
    private readonly List<int> body = [];
    private readonly List<int> eyes = [];

    private PlaceholderAvatar(SceneObject? parent) => root = new SceneObject("Placeholder", parent);

    /// <summary>Makes the doll with a mesh and materials that stay when it is destroyed: make one, and clone it.</summary>
    public static SceneObject Create(SceneObject? parent = null)
    {
        var doll = new PlaceholderAvatar(parent);
        doll.AddTrunk();
        doll.AddSide(-1, LeftShoulder, LeftUpperLeg);
        doll.AddSide(1, RightShoulder, RightUpperLeg);
        return doll.Finish();
    }

    private static RenderMaterial Skin()
    {
        var material = ToonMaterial.Plain("Doll", lit: new(0.93f, 0.96f, 1), shade: new(0.68f, 0.77f, 0.94f));
        material.SetFloat("_ShadeToony", 0.4f);
        material.SetFloat("_OutlineWidthMode", 1);
        material.SetFloat("_OutlineWidth", 0.2f);
        material.SetColor("_OutlineColor", new Color(0.42f, 0.50f, 0.68f));
        ToonMaterial.Validate(material, isBlendModeChangedByUser: true);
        return material;
    }

    private void AddTrunk()
    {
        AddBone(Hips, null, new(0, 0.865f, 0));
        AddBone(Spine, Hips, new(0, 0.935f, 0));
        AddBone(Chest, Spine, new(0, 1.035f, 0));
        AddBone(Neck, Chest, new(0, 1.255f, 0));
        AddBone(Head, Neck, new(0, 1.335f, 0));
        AddCapsule(body, Hips, new(0, 0.86f, 0), 0.122f, new(0, 0.90f, 0), 0.108f, depth: 0.74f);
        AddCapsule(body, Spine, new(0, 0.94f, 0), 0.094f, new(0, 1.04f, 0), 0.090f, depth: 0.76f);
        AddCapsule(body, Chest, new(0, 1.07f, 0), 0.098f, new(0, 1.16f, 0), 0.116f, depth: 0.72f);
        AddCapsule(body, Neck, new(0, 1.24f, 0), 0.032f, new(0, 1.36f, 0), 0.030f);
        AddCapsule(body, Head, new(0, 1.425f, 0.01f), 0.102f, new(0, 1.468f, 0), 0.112f);
    }

    /// <summary>The bones of a limb follow its first one in <see cref="HumanBone"/>.</summary>
    private void AddSide(float side, HumanBone shoulder, HumanBone leg)
    {
        AddCapsule(eyes, Head, At(0.040f, 1.425f, 0.100f), 0.010f, At(0.040f, 1.445f, 0.102f), 0.010f);
        AddBone(shoulder, Chest, At(0.022f, 1.22f));
        AddLimb(shoulder + 1, shoulder, At(0.122f, 1.22f), 0.042f, At(0.33f, 1.22f), 0.031f);
        AddLimb(shoulder + 2, shoulder + 1, At(0.33f, 1.22f), 0.032f, At(0.54f, 1.22f), 0.023f);
        AddLimb(shoulder + 3, shoulder + 2, At(0.54f, 1.22f), 0.023f, At(0.62f, 1.22f), 0.034f);
        AddLimb(leg, Hips, At(0.068f, 0.825f), 0.066f, At(0.066f, 0.445f), 0.044f);
        AddLimb(leg + 1, leg, At(0.066f, 0.445f), 0.045f, At(0.064f, 0.085f), 0.030f);
        AddBone(leg + 2, leg + 1, At(0.064f, 0.075f));
        AddCapsule(body, leg + 2, At(0.064f, 0.040f, -0.012f), 0.040f, At(0.064f, 0.033f, 0.105f), 0.033f);

        // Mirrors X alone, so side -1 turns 0.122 into -0.122. Faces keep their winding, because
        // each capsule derives its own axes from its end points.
        Vector3 At(float x, float y, float z = 0) => new(side * x, y, z);
    }

    private void AddLimb(HumanBone bone, HumanBone parent, Vector3 start, float startRadius, Vector3 end, float endRadius)
    {
        AddBone(bone, parent, start);
        AddCapsule(body, bone, start, startRadius, end, endRadius);
    }

    private void AddBone(HumanBone bone, HumanBone? parent, Vector3 place)
    {
        bones[bone] = new SceneObject(bone.ToString(), parent is { } above ? bones[above] : root);
        // Places are given in the root's space, not the parent bone's, so the world position is
        // set after parenting.
        bones[bone].Transform.Position = root.Transform.TransformPoint(place);
    }

    /// <summary>Adds two half spheres and the cone between them; <paramref name="depth"/> flattens it along Z.</summary>
    private void AddCapsule(
        List<int> triangles, HumanBone bone, Vector3 start, float startRadius, Vector3 end, float endRadius, float depth = 1)
    {
        var axis = MathUtil.Normalize(end - start);
        // Any direction at right angles to the axis will do, but the axis must not run along (1,
        // 1, 1), where the cross product is zero; nor may start and end coincide.
        var across = MathUtil.Normalize(Vector3.Cross(axis, Vector3.One));
        var third = Vector3.Cross(axis, across);
        var flatten = new Vector3(1, 1, depth);
        var weight = BoneWeight.Rigid(bones.Keys.ToList().IndexOf(bone));
        for (var ring = 0; ring < 2 * RingsOfCap; ring++)
        {
            var isAtStart = ring < RingsOfCap;
            // Rings 0 to 6 climb from -90 to 0 degrees around the start, and rings 7 to 13 from 0
            // to 90 around the end. The equator thus occurs twice, and the strip between rings 6
            // and 7 is the cone.
            var latitude = (isAtStart ? ring - RingsOfCap + 1 : ring - RingsOfCap) * MathF.PI / 2 / (RingsOfCap - 1);
            var first = vertices.Count;
            for (var i = 0; i < Segments; i++)
            {
                var (sin, cos) = MathF.SinCos(i * MathF.Tau / Segments);
                var normal = (across * cos + third * sin) * MathF.Cos(latitude) + axis * MathF.Sin(latitude);
                vertices.Add(isAtStart ? start + normal * flatten * startRadius : end + normal * flatten * endRadius);
                // Normals are divided by the scale that positions are multiplied by, which keeps
                // them perpendicular to the flattened surface.
                normals.Add(MathUtil.Normalize(normal / flatten));
                weights.Add(weight);

                var here = first + i;
                var next = first + (i + 1) % Segments;
                // Joins this ring to the one before, so the first has nothing to join. The modulo
                // above closes the ring: segment 19 meets segment 0.
                if (ring > 0)
                    triangles.AddRange([here - Segments, next - Segments, next, here - Segments, next, here]);
            }
        }
    }

    private SceneObject Finish()
    {
        var mesh = new GpuMesh(root.Name)
        {
            Vertices = [.. vertices],
            Normals = [.. normals],
            BoneWeights = [.. weights],
            BindPoses = [.. bones.Values.Select(BindPose)],
            SubmeshCount = 2,
        };
        // Submesh numbers match the order of the materials below.
        mesh.SetSubmesh(0, [.. body]);
        mesh.SetSubmesh(1, [.. eyes]);
        var dark = new Color(0.30f, 0.36f, 0.55f);
        new SceneObject("Body", root).AddComponent(new SkinnedRenderer
        {
            Mesh = mesh,
            Bones = [.. bones.Values],
            Materials = [Skin(), ToonMaterial.Plain("Eyes", dark, dark)],
        });

        root.AddComponent(new Animator { Avatar = new HumanoidAvatar(root, bones) });
        return root;

        // The bones are never turned while building, so undoing their offset is enough: Hips at
        // 0.865 brings a vertex at 0.86 to -0.005.
        Matrix4x4 BindPose(SceneObject bone) =>
            Matrix4x4.CreateTranslation(-root.Transform.InverseTransformPoint(bone.Transform.Position));
    }
}
