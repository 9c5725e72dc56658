/*
 * Checks what VrmImporter makes of a valid file: bones, skins, expressions, materials, springs,
 * eyes and the lifetime of what it creates. ForeignModelTest loads the Model for each test, and
 * Body and Face are its two skinned renderers. Tests that need a different file edit a new
 * ForeignFile and load it beside that Model. Expected values are in the engine's space, where the
 * avatar faces +Z and its left hand is at -X.
 */
using System.Text.Json.Nodes;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Tests.Animation;
using Kelvo.Engine.Vrm;

namespace Kelvo.Engine.Tests.Vrm;

public class VrmImporterTests : ForeignModelTest
{
    /// <summary>
    /// Found by order in the tree, like Face, which is the second.
    /// </summary>
    private SkinnedRenderer Body => Model.GetComponentsInTree<SkinnedRenderer>()[0];

    private SkinnedRenderer Face => FaceOf(Model);

    [Fact]
    public void Bones_are_mirrored_and_found_although_their_names_repeat()
    {
        AssertNear(new Vector3(0, 1.5f, 0.1f), Bone(HumanBone.Head).Transform.Position, 1e-4f);
        AssertNear(new Vector3(-0.5f, 1.4f, 0), Bone(HumanBone.LeftHand).Transform.Position, 1e-4f);
        AssertNear(new Vector3(0, 1.6f, 0.15f), Model.GetComponent<FirstPerson>()!.EyePoint, 1e-4f);
        Assert.Equal("Hair", Bone(HumanBone.Head).Children[0].Name);
    }

    [Fact]
    public void Packed_vertices_face_forward_and_follow_their_own_skin()
    {
        // The hand goes from 1.4 to 2.4, and the second vertex is expected at that new height. A
        // vertex tied to the wrong joint would end elsewhere.
        Bone(HumanBone.LeftHand).Transform.LocalPosition += Vector3.UnitY;
        var (posed, corners) = (Body.PosedVertices(), Body.Mesh!.Submeshes[0].Indices);

        AssertNear(new Vector3(0, 1, 0.1f), posed[0], 1e-4f);
        AssertNear(new Vector3(-0.5f, 2.4f, 0.1f), posed[1], 1e-4f);
        AssertNear(new Vector3(0, 1.7f, 0.1f), posed[2], 1e-4f);
        // Mirroring turns the winding of a triangle round, so the order of its corners must change
        // too. The cross product shows this, where the stored normals would not.
        Assert.True(Vector3.Cross(posed[corners[1]] - posed[corners[0]], posed[corners[2]] - posed[corners[0]]).Z > 0);
        AssertNear(Vector3.UnitZ, Body.Mesh.Normals[0], 1e-4f);
        Assert.Equal([new(0, 0), new(1, 1), new(0, 1)], Body.Mesh.Uv);
        // The face has a skin of its own with a single joint; sharing the body's list would make
        // its joint indices point to other bones.
        Assert.Equal([Bone(HumanBone.Head)], Face.Bones);
    }

    /// <summary>
    /// A sparse accessor lists the elements that differ from its base. Vertex 2 goes from 0.6 to
    /// 0.9 at full weight, while vertex 0 must stay where it is.
    /// </summary>
    [Fact]
    public void An_expression_moves_its_sparse_target()
    {
        AssertNear(new Vector3(0, 1.5f, 0.6f), Face.PosedVertices()[2], 1e-4f);

        var face = Model.GetComponent<ExpressionSet>()!;
        face.SetWeight("blinkLeft", 1);
        face.Apply();

        AssertNear(new Vector3(0, 1.5f, 0.9f), Face.PosedVertices()[2], 1e-4f);
        AssertNear(new Vector3(0, 1, 0.1f), Face.PosedVertices()[0], 1e-4f);
    }

    /// <summary>
    /// Green falls from 0.5 in step with the weight: 0.5 × (1 - 0.4) = 0.3. The offset belongs to a
    /// binary expression, which stays at 0.25 for 0.4 and jumps to 0.75 for 0.6.
    /// </summary>
    [Theory]
    [InlineData(0, 0.5f, 0.25f)]
    [InlineData(0.4f, 0.3f, 0.25f)]
    [InlineData(0.6f, 0.2f, 0.75f)]
    public void Expressions_tint_and_shift_materials_and_a_binary_one_jumps(float weight, float green, float offset)
    {
        var face = Model.GetComponent<ExpressionSet>()!;
        // Full weight comes first, so a change that is added to the last result instead of the
        // material's own values would show.
        foreach (var shown in (float[])[1, weight])
        {
            face.SetWeight("joy", shown);
            face.SetWeight("fun", shown);
            face.Apply();
        }

        var cloth = Body.Material!;
        Assert.Equal(green, cloth.GetColor("_Color").G, 1e-5f);
        Assert.Equal(new Vector2(offset, 0), cloth.GetTextureOffset("_MainTex"));
        Assert.Equal(new Vector2(2, 1), cloth.GetTextureScale("_MainTex"));
    }

    /// <summary>
    /// Positive yaw turns the right eye outwards: 40 degrees end at 12, but 40 inwards end at 4,
    /// and 3 are passed on unchanged. With BlendShape the bone stays still, and a look to the left
    /// gives weight to the face's shape instead.
    /// </summary>
    [Theory]
    [InlineData("Bone", 40, 12, 0)]
    [InlineData("Bone", -3, -3, 0)]
    [InlineData("Bone", -40, -4, 0)]
    [InlineData("BlendShape", -6, 0, 40)]
    [InlineData("BlendShape", 40, 0, 0)]
    public void An_outer_animator_moves_the_eyes_as_the_file_allows(string type, float goalYaw, float eyeYaw, float leftShape)
    {
        var file = ForeignFile.Create();
        file["extensions/VRM/firstPerson/lookAtTypeName"] = type;
        var (model, player) = (VrmImporter.Parse(file.ToBytes()).Load(), new SceneObject("Player").AddComponent<Animator>());
        // The model hangs below a player whose own Animator uses the model's Avatar, so the eyes
        // must obey an animator that the importer did not make.
        model.SetParent(player.Owner);
        player.Avatar = model.GetComponent<Animator>()!.Avatar;
        player.Controller = Figure.Playing(""" "hips.position": [[0, 0, 0, 0]] """);
        // So far away that the eye's height hardly matters: 1.6 units in 100,000 change the
        // direction by less than the tolerance. With no weight on the head, the turn measured is
        // the eye's own.
        player.LookAt = new LookAtGoal(Vector3.Transform(Vector3.UnitZ * 1e5f, MathUtil.Euler(0, goalYaw, 0)), HeadWeight: 0);
        Host.Step();

        var eye = player.GetBone(HumanBone.RightEye)!.Transform;
        AssertNear(Vector3.Transform(Vector3.UnitZ, MathUtil.Euler(0, eyeYaw, 0)), eye.Forward, 1e-4f);
        Assert.Equal(leftShape, FaceOf(model).GetBlendShapeWeight(0), 0.1f);
    }

    [Fact]
    public void A_mesh_for_the_wearers_own_eyes_is_left_out()
    {
        var file = ForeignFile.Create();
        file["extensions/VRM/firstPerson/meshAnnotations"] = JsonNode.Parse(
            """[{"mesh": 0, "firstPersonFlag": "ThirdPersonOnly"}, {"mesh": 1, "firstPersonFlag": "FirstPersonOnly"}]""")!;

        // Single fails if the second mesh is loaded too, or if the one for third persons is
        // missing.
        Assert.Equal("Body", VrmImporter.Parse(file.ToBytes()).Load().GetComponentsInTree<Renderer>().Single().Name);
    }

    /// <summary>
    /// Body's material has toon properties, which decide its shader, colour, queue and texture
    /// placement. Face's has none, so the values come from the file's plain material and lead to
    /// the unlit shader.
    /// </summary>
    [Fact]
    public void Toon_settings_count_where_there_are_any_and_the_plain_material_elsewhere()
    {
        var (toon, plain) = (Body.Material!, Face.Material!);
        var texture = toon.GetTexture("_MainTex")!;

        Assert.Equal(
            (Shader.ToonName, 2990, new Color(1, 0.5f, 1)),
            (toon.Shader.Name, toon.RenderQueue, toon.GetColor("_Color")));
        Assert.Equal(
            (new Vector2(0.25f, 0), new Vector2(2, 1)),
            (toon.GetTextureOffset("_MainTex"), toon.GetTextureScale("_MainTex")));
        Assert.Equal(["_ALPHABLEND_ON"], toon.Keywords);
        Assert.Equal(
            (ForeignFile.Red, TextureFilter.Point, TextureWrap.Clamp),
            (texture.ReadBack()[0, 1], texture.Filter, texture.Wrap));
        Assert.Equal(
            (Shader.UnlitName, RenderQueues.Cutout, 0f),
            (plain.Shader.Name, plain.RenderQueue, plain.GetFloat("_CullMode")));
        Assert.Equal(0.5f, plain.GetColor("_Color").R, 0.001f);
        AssertColor(Red, plain.GetTexture("_MainTex")!.ReadBack());
    }

    [Fact]
    public void Springs_swing_and_their_colliders_are_measured_in_metres()
    {
        var sphere = Model.GetComponent<SpringBone>()!.ColliderGroups.Single()!.Colliders.Single();
        // Two checks in one: the collider's size comes from the file, but the tip's height results
        // from these 120 steps of swinging.
        Host.Step(120);

        AssertNear(new Vector3(0, 1, 0.2f), sphere.Offset, 1e-4f);
        Assert.Equal(0.1f, sphere.Radius, 1e-5f);
        Assert.InRange(Model.FindDescendant("Tip")!.Transform.Position.Y, 1.3f, 1.32f);
    }

    /// <summary>
    /// The target is one unit ahead and one to the side of the eye point, at 45 degrees. The eye
    /// follows with 6 outwards and 4 inwards.
    /// </summary>
    [Theory]
    [InlineData(1, 6)]
    [InlineData(-1, -4)]
    public void The_right_eye_turns_further_outwards_than_inwards(float side, float degrees)
    {
        var target = Model.GetComponent<LookAtHead>()!.Target = new SceneObject("Target");
        target.Transform.Position = Model.GetComponent<FirstPerson>()!.EyePoint + new Vector3(side, 0, 1);
        Host.Step();

        AssertNear(
            Vector3.Transform(Vector3.UnitZ, MathUtil.Euler(0, degrees, 0)), Bone(HumanBone.RightEye).Transform.Forward, 1e-4f);
    }

    [Fact]
    public void A_model_needs_no_more_than_its_hips_and_stays_unseen_until_it_is_shown()
    {
        var file = ForeignFile.Create();
        string[] optionals = ["meta", "firstPerson", "blendShapeMaster", "secondaryAnimation", "materialProperties"];
        foreach (var optional in optionals)
            file.Vrm.AsObject().Remove(optional);

        // Goes through LoadAsync, so the host has to step until one of the callbacks is called.
        var loaded = Host.Await<SceneObject>((done, fail) => VrmImporter.Parse(file.ToBytes()).LoadAsync(done, fail));
        Camera.Transform.Position = new Vector3(0, 1.3f, -5);

        // The Model from the constructor is in the scene as well. It was not shown either, so the
        // picture must be black.
        AssertColor(Color.Black, Host.Draw(), -0.1f);
        VrmImporter.ShowMeshes(loaded);
        AssertColor(new Color(0.5f, 0, 0), Host.Draw(), -0.1f);
    }

    /// <summary>
    /// An index of -1, an empty list or an empty string stands for "none" here and must be treated
    /// as if the key were absent.
    /// </summary>
    [Theory]
    [InlineData("nodes/7/children", "[]")]
    [InlineData("nodes/7/skin", "-1")]
    [InlineData("nodes/7/name", "null")]
    [InlineData("skins/0/skeleton", "-1")]
    [InlineData("meshes/0/primitives/0/material", "-1")]
    [InlineData("meshes/0/primitives/0/attributes/NORMAL", "-1")]
    [InlineData("meshes/1/primitives/0/targets/0/TANGENT", "-1")]
    [InlineData("meshes/1/weights", "[0]")]
    [InlineData("materials/1/pbrMetallicRoughness/baseColorTexture/index", "-1")]
    [InlineData("materials/0/extensions", """{"OTHER_extension": {"a": 1}}""")]
    [InlineData("bufferViews/0/byteStride", "0")]
    [InlineData("images/0/uri", "\"\"")]
    [InlineData("extensionsUsed", "[]")]
    public void What_careless_exporters_write_for_nothing_is_passed_over(string path, string value)
    {
        var file = ForeignFile.Create();
        file[path] = JsonNode.Parse(value)!;

        var loaded = VrmImporter.Parse(file.ToBytes()).Load();

        // Model comes from the unedited file, so its vertices are the measure, and they must match
        // exactly.
        Assert.Equal(Body.PosedVertices(), loaded.GetComponentInTree<SkinnedRenderer>()!.PosedVertices());
    }

    [Fact]
    public void What_was_made_for_a_model_is_freed_with_the_last_of_its_clones()
    {
        // Gathered while the model exists, because its components are the way to these objects.
        EngineObject[] made =
        [
            Model.GetComponent<Animator>()!.Avatar!,
            .. new[] { Body, Face }.SelectMany(
            part => new EngineObject[] { part.Mesh!, part.Material!, part.Material!.GetTexture("_MainTex")! }),
        ];
        var clone = Model.Clone();

        // The clone still uses the same resources, so they may go only when it is destroyed too.
        Model.DestroyNow();
        Assert.All(made, resource => Assert.True(resource.IsAlive));
        clone.DestroyNow();
        Assert.All(made, resource => Assert.False(resource.IsAlive));
    }

    /// <summary>
    /// Both files hold the same bytes, and the second load must find the first one's texture. It
    /// then has two users, and destroying one must not take it from the other.
    /// </summary>
    [Fact]
    public void Models_with_the_same_picture_share_its_texture_until_the_last_has_gone()
    {
        var texture = Face.Material!.GetTexture("_MainTex")!;
        var other = VrmImporter.Parse(ForeignFile.Create().ToBytes()).Load();
        Assert.Same(texture, FaceOf(other).Material!.GetTexture("_MainTex"));

        Model.DestroyNow();
        Assert.True(texture.IsAlive);
        other.DestroyNow();
        Assert.False(texture.IsAlive);
    }

    /// <summary>
    /// Looks the bone up by its human role, so repeated names in the tree do not matter. The bone
    /// must be mapped.
    /// </summary>
    private SceneObject Bone(HumanBone bone) => Model.GetComponent<Animator>()!.GetBone(bone)!;
}
