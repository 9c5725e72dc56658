/*
 * Writes an avatar to a file, reads it back and compares the two. The constructor bends the Model
 * so that there is something to straighten. Take normalises a copy and exports it, Write turns the
 * result into bytes, and VrmImporter reads these again. Tests that compare pictures switch the
 * springs off first, since swinging hair would change them.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Vrm;

namespace Kelvo.Engine.Tests.Vrm;

public class VrmWriterTests : ForeignModelTest
{
    public VrmWriterTests()
    {
        // Turned hips with an uneven scale pass both on to the bones below, so the writer has to
        // bake them into positions and vertices.
        var hips = Model.FindChild("Hips")!.Transform;
        hips.LocalRotation = MathUtil.Euler(10, 20, 30);
        hips.LocalScale = new Vector3(1.2f, 0.8f, 1);
        Model.FindDescendant("Hair")!.Transform.LocalRotation = MathUtil.Euler(0, 40, 0);
        VrmImporter.ShowMeshes(Model);
        Shine(new Vector3(1, -1, 1));
        Camera.Transform.Position = new Vector3(0, 1.3f, -5);
    }

    [Fact]
    public void A_turned_and_scaled_model_comes_back_with_plain_bones_and_looks_the_same()
    {
        Model.GetComponent<SpringBone>()!.Enabled = false;
        var before = Host.Draw(0);
        var back = VrmImporter.Parse(Write()).Load();
        // Pairs are formed by order, so the copy must keep the order of the tree.
        var (originals, copies) = (Model.SelfAndDescendants(), back.SelfAndDescendants());

        Assert.All(originals.Zip(copies), pair =>
            AssertNear(pair.First.Transform.Position, pair.Second.Transform.Position, 1e-4f));
        // Compared without tolerance: the bones must be reset, not merely come close.
        Assert.All(copies, copy =>
            Assert.Equal((Quaternion.Identity, Vector3.One), (copy.Transform.LocalRotation, copy.Transform.LocalScale)));
        AssertNear(SphereOf(Model), SphereOf(back), 1e-4f);

        // The original must not be drawn along with the copy, or it would hide a difference.
        Model.IsActive = false;
        VrmImporter.ShowMeshes(back);
        Assert.InRange(Gallery.Difference(before, Host.Draw(0)), 0, 0.001f);
        // Compares with a picture filled with the first pixel, to make sure that the avatar was in
        // view and the match above means something.
        Assert.InRange(Gallery.Difference(before, new Picture(200, 200, [.. before.Pixels.Select(_ => before[0, 0])])), 0.01f, 1);

        static Vector3 SphereOf(SceneObject root)
        {
            var group = root.GetComponent<SpringBone>()!.ColliderGroups[0]!;
            return group.Transform.Position + group.Transform.TransformDirection(group.Colliders[0].Offset);
        }
    }

    /// <summary>
    /// Part of the shape is already applied and goes into the copy's base mesh. The copy's shape
    /// may then hold just the rest, or at 100 the vertex would overshoot.
    /// </summary>
    [Fact]
    public void A_half_applied_blend_shape_is_baked_and_ends_where_it_did()
    {
        var (face, copy) = (FaceOf(Model), FaceOf(VrmImporter.Parse(Write()).Load()));
        AssertNear(face.PosedVertices()[2], copy.PosedVertices()[2], 1e-4f);

        face.SetBlendShapeWeight(1, 100);
        copy.SetBlendShapeWeight(1, 100);
        AssertNear(face.PosedVertices()[2], copy.PosedVertices()[2], 1e-4f);
    }

    /// <summary>
    /// The last picture is compared before and after a strong green lamp is added. The export may
    /// shut it out but must leave it enabled.
    /// </summary>
    [Fact]
    public void The_portrait_is_the_same_in_any_light_and_leaves_the_light_as_it_was()
    {
        Model.GetComponent<SpringBone>()!.Enabled = false;
        var first = Take().Pictures[^1].Picture;
        var lamp = new SceneObject("Lamp").AddComponent(new Light { Color = new Color(0, 1, 0), Intensity = 20 });

        Assert.Equal(first.Pixels, Take().Pictures[^1].Picture.Pixels);
        Assert.True(lamp.Enabled);
    }

    [Fact]
    public void The_T_pose_undoes_the_swing_of_springs()
    {
        var hair = Model.FindDescendant("Hair")!.Transform;
        var rest = hair.LocalRotation;
        Host.Step(30);
        // Makes sure that the hair has moved, without which the check below would prove nothing.
        Assert.NotEqual(rest, hair.LocalRotation);

        BoneNormalizer.TransferTPose(Model.GetComponent<Animator>()!.Avatar!, Model);

        // The hair returns to the 40 degrees it had before swinging, while the hips lose the turn
        // the constructor gave them.
        Assert.Equal((rest, Quaternion.Identity), (hair.LocalRotation, Model.FindChild("Hips")!.Transform.LocalRotation));
    }

    private byte[] Write() => Take().ToGlb();

    /// <summary>
    /// The order matters: the VRM components need the normalised copy to go to, and the export
    /// reads them from it. The export runs over several frames while the host steps. The copy is
    /// destroyed once the document is done, so it does not appear in later pictures.
    /// </summary>
    private VrmDocument Take()
    {
        var copy = BoneNormalizer.Execute(Model);
        BoneNormalizer.CopyVrmComponents(Model, copy);
        copy.Root.AddComponent<FirstPerson>().SetDefaults();
        var document = Host.Await<VrmDocument>(
            (done, _) => FrameTasks.Start(VrmExporter.Export(copy.Root, done).GetEnumerator()));
        copy.Root.DestroyNow();
        return document;
    }
}
