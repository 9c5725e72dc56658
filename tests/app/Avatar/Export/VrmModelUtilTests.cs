/*
 * Tests the helpers that prepare a model for VRM export: unique material names, names for meshes,
 * and the clips that bind expressions to blend shapes. Part builds the model under one root, and a
 * helper then changes it in place.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Vrm;

namespace Kelvo.Tests;

public sealed class VrmModelUtilTests : IDisposable
{
    /// <summary>
    /// The order matters: a shape's place is its index in the mesh, and EYE_Extra is at 8, counted
    /// from 0.
    /// </summary>
    private const string FaceShapes =
        "MTH_A MTH_I MTH_U MTH_E MTH_O EYE_Close EYE_Close_L EYE_Close_R EYE_Extra "
        + "ALL_Angry ALL_Fun ALL_Joy ALL_Sorrow ALL_Surprised";

    private readonly TestHost host = new();
    private readonly SceneObject root = new("Model");

    public void Dispose() => host.Dispose();

    [Fact]
    public void Materials_and_meshes_get_names_of_their_own()
    {
        RenderMaterial[] materials =
            [.. "Skin Skin Skin Skin_1".Split().Select(name => new RenderMaterial(Shader.UnlitName) { Name = name })];
        // The two parts share the first two materials, so a material met twice must not be renamed
        // twice.
        var (body, nameless) = (Part("Body"), Part(""));
        body.Materials = materials[..2];
        nameless.Materials = materials;

        VrmModelUtil.RenameDuplicatedMaterialNames(root);
        VrmModelUtil.AddNameToUnnamedMeshes(root);

        // The copies of Skin become Skin_1 and Skin_2. The material that was called Skin_1 from
        // the start then finds its name taken and becomes Skin_1_1.
        Assert.Equal(["Skin", "Skin_1", "Skin_2", "Skin_1_1"], materials.Select(material => material.Name));
        Assert.Equal(("Body", "Mesh"), (body.Mesh!.Name, nameless.Mesh!.Name));
    }

    [Fact]
    public void The_comedy_eyes_may_go_by_their_other_name()
    {
        Part("Face", FaceShapes.Split().Select(shape => $"Face.M_F00_000_00_Fcl_{shape}"));
        // "Other" takes index 0, so the expected binding to index 1 shows that the shape is found
        // by name.
        Part("EyeExtra", "Other", "EyeExtra_01.M_F00_000_00_EyeExtra_On");

        VrmModelUtil.InsertBlendShapeProxy(root);

        Assert.Equal([new("Face", 8, 100), new("EyeExtra", 1, 100)], root.GetComponent<BlendShapeProxy>()!.Clips[^1].Bindings);
    }

    [Fact]
    public void A_missing_blend_shape_is_named()
    {
        // The face has no shapes at all, so the error names the first one looked for.
        Part("Face");

        Assert.Equal(
            "BlendShape 'Face.M_F00_000_00_Fcl_MTH_A' not found in transform 'Face'",
            Assert.Throws<InvalidOperationException>(() => VrmModelUtil.InsertBlendShapeProxy(root)).Message);
    }

    private SkinnedRenderer Part(string name, params IEnumerable<string> shapes)
    {
        var mesh = new GpuMesh();
        foreach (var shape in shapes)
            mesh.AddBlendShapeFrame(shape, 100, null);

        return new SceneObject(name, root).AddComponent(new SkinnedRenderer { Mesh = mesh });
    }
}
