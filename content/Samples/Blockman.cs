/*
 * Assembles a humanoid out of stretched cubes and writes it as a VRM file. The constructor hangs
 * bones below the root with Bone, gives them visible boxes with Box, and mirrors the limbs with
 * AddSide; all boxes share one mesh and three materials. Write then exports a normalized copy of
 * the figure, fills in its metadata and saves it.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Vrm;
using static Kelvo.Engine.Animation.HumanBone;

namespace Kelvo.Content.Samples;

/// <summary>A small figure of boxes, which the service client's samples show and upload.</summary>
internal sealed class Blockman
{
    private readonly SceneObject root = new(nameof(Blockman));
    private readonly Dictionary<HumanBone, SceneObject> bones = [];
    private readonly GpuMesh cube = Cube();
    private readonly RenderMaterial skin = Paint("Skin", new(255, 214, 170));
    private readonly RenderMaterial shirt = Paint("Shirt", new(0, 150, 250));
    private readonly RenderMaterial dark = Paint("Dark", new(58, 66, 92));

    /// <summary>
    /// Parents come before their children, because Bone looks the parent up in the dictionary.
    /// AddSide needs Head, Chest and Hips, and the avatar comes last, when the dictionary holds the
    /// limbs too.
    /// </summary>
    private Blockman()
    {
        Box(Bone(Hips, null, 0, 0.8f), dark, new(0, 0, 0), new(0.4f, 0.16f, 0.22f));
        Box(Bone(Spine, Hips, 0, 0.08f), shirt, new(0, 0.08f, 0), new(0.4f, 0.16f, 0.22f));
        Box(Bone(Chest, Spine, 0, 0.16f), shirt, new(0, 0.11f, 0), new(0.44f, 0.22f, 0.24f));
        Box(Bone(Neck, Chest, 0, 0.22f), skin, new(0, 0.02f, 0), new(0.12f, 0.04f, 0.12f));
        Box(Bone(Head, Neck, 0, 0.04f), skin, new(0, 0.15f, 0), new(0.32f, 0.3f, 0.3f));
        // Taken from the dictionary, since another call of Bone would make a second head and
        // replace the first.
        Box(bones[Head], dark, new(0, 0.3f, -0.01f), new(0.35f, 0.09f, 0.34f));
        Box(bones[Head], dark, new(0, 0.07f, 0.15f), new(0.09f, 0.015f, 0.01f));
        AddSide(-1, LeftUpperArm, LeftUpperLeg);
        AddSide(1, RightUpperArm, RightUpperLeg);
        root.AddComponent(new Animator { Avatar = new HumanoidAvatar(root, bones) });
    }

    public static void Write(TestHost host, string outputFolder)
    {
        var figure = new Blockman().root;
        var copy = BoneNormalizer.Execute(figure).Root;
        figure.DestroyNow();
        copy.AddComponent<FirstPerson>().SetDefaults();
        // The export runs as a frame task and hands over its document through done, so the copy
        // must live until Await returns.
        var document = host.Await<VrmDocument>((done, _) => FrameTasks.Start(VrmExporter.Export(copy, done).GetEnumerator()));
        copy.DestroyNow();

        document.Extension.ExporterVersion = "Kelvo";
        var meta = document.Extension.Meta;
        meta.Title = nameof(Blockman);
        meta.Author = "Kelvo";
        meta.AllowedUserName = "Everyone";
        // ToGlb comes after the metadata is set, or the file would lack it.
        SafeFile.Replace(Path.Combine(outputFolder, "built-in", "Blockman.vrm"), document.ToGlb());
    }

    private static RenderMaterial Paint(string name, Color32 color)
    {
        // The shade keeps more blue than red and green: the shirt's (0, 150, 250) becomes about
        // (0, 105, 200).
        var material = ToonMaterial.Plain(name, color, shade: color * new Engine.Color(0.7f, 0.7f, 0.8f));
        material.SetFloat("_ShadeToony", 0);
        return material;
    }

    private static GpuMesh Cube()
    {
        // Each face has four corners of its own, 24 in all, so that its normal is not shared with
        // its neighbours and the edges stay hard.
        Vector3[] normals = [Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitX, -Vector3.UnitY, -Vector3.UnitZ];
        var mesh = new GpuMesh("Cube")
        {
            Vertices = [.. normals.SelectMany(Corners)],
            Normals = [.. normals.SelectMany(normal => Enumerable.Repeat(normal, 4))],
        };
        int[] quad = [0, 1, 2, 0, 2, 3];
        // Vertices lie four to a face, in the order of the normals: face 2 gets the indices 8, 9,
        // 10, 8, 10, 11.
        mesh.SetSubmesh(0, [.. Enumerable.Range(0, normals.Length).SelectMany(face => quad.Select(index => face * 4 + index))]);
        return mesh;

        static IEnumerable<Vector3> Corners(Vector3 normal)
        {
            // Moving the components round by one gives a vector at right angles to any axis: X
            // yields Y, and their cross product is Z. The halved sums are corners like (0.5, -0.5,
            // -0.5), so the cube's edge is 1 and a box's scale is its size.
            var across = new Vector3(normal.Z, normal.X, normal.Y);
            var up = Vector3.Cross(normal, across);
            return new[] { -across - up, across - up, across + up, up - across }.Select(corner => (normal + corner) / 2);
        }
    }

    /// <summary>The bones of a limb follow its first one in <see cref="HumanBone"/>.</summary>
    private void AddSide(float side, HumanBone arm, HumanBone leg)
    {
        // The side is -1 for left and 1 for right, and it only ever multiplies x.
        Box(bones[Head], dark, new(side * 0.07f, 0.16f, 0.15f), new(0.035f, 0.06f, 0.01f));
        Box(Bone(arm, Chest, side * 0.22f, 0.15f), shirt, new(side * 0.11f, 0, 0), new(0.22f, 0.13f, 0.13f));
        Box(Bone(arm + 1, arm, side * 0.22f, 0), skin, new(side * 0.1f, 0, 0), new(0.2f, 0.1f, 0.1f));
        Box(Bone(arm + 2, arm + 1, side * 0.2f, 0), skin, new(side * 0.055f, 0, 0), new(0.11f, 0.12f, 0.12f));
        Box(Bone(leg, Hips, side * 0.11f, -0.08f), dark, new(0, -0.16f, 0), new(0.18f, 0.32f, 0.2f));
        Box(Bone(leg + 1, leg, 0, -0.32f), skin, new(0, -0.15f, 0), new(0.13f, 0.3f, 0.14f));
        // The foot bone is at 0.8 - 0.08 - 0.32 - 0.3 = 0.1 above the root. Its box is 0.1 high
        // and centred 0.05 lower, so the sole stands at 0; a longer leg needs higher hips.
        Box(Bone(leg + 2, leg + 1, 0, -0.3f), shirt, new(0, -0.05f, 0.04f), new(0.16f, 0.1f, 0.26f));
    }

    private SceneObject Bone(HumanBone bone, HumanBone? parent, float x, float y)
    {
        bones[bone] = new SceneObject(bone.ToString(), parent is { } above ? bones[above] : root);
        bones[bone].Transform.LocalPosition = new Vector3(x, y, 0);
        return bones[bone];
    }

    private void Box(SceneObject bone, RenderMaterial material, Vector3 center, Vector3 size)
    {
        // The scale sits on a child of the bone, as on the bone itself it would stretch the bones
        // below. The count of children so far keeps names apart: HeadBox0, then HeadBox1.
        var box = new SceneObject($"{bone.Name}Box{bone.Children.Count}", bone);
        box.Transform.LocalPosition = center;
        box.Transform.LocalScale = size;
        box.AddComponent(new MeshRenderer { Mesh = cube, Materials = [material] });
    }
}
