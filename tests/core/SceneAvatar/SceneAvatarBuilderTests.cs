/*
 * Builds an avatar into a scene with SceneAvatarBuilder, changes the input and builds again, to
 * check what is made, kept, replaced or destroyed. The fields hold one description of the avatar:
 * a bone chain, a rig map and a list of parts. The tests edit these in place, and Build wraps them
 * in a new AvatarState for the shared builder, with revisions and the needsUpdateAvatar flag to
 * tell it what to redo. host.Step then runs the frames in which the animator and the springs move
 * the bones.
 */
using Kelvo.Engine;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using KelvoCore.Common.ScriptableObjects;
using KelvoCore.Common.Types;
using KelvoCore.ModelIR.Attachment;
using KelvoCore.ModelIR.Attachment.Scene;
using KelvoCore.ModelIR.Builder.Scene;
using KelvoCore.ModelIR.Context.State;
using Avatar = KelvoCore.Common.AssetTypes.Avatar;

namespace KelvoCore.Tests.SceneAvatar;

public sealed class SceneAvatarBuilderTests : IDisposable
{
    /// <summary>
    /// Physical key of the face's blend shape. The clip's expression.blink track drives it, 0.5
    /// there being weight 50 here.
    /// </summary>
    private const string Blink = "Face.M_F00_000_00_Fcl_EYE_Close";

    /// <summary>
    /// Stand lowers the hips by 0.1, so the head ends at 1 + 0.5 - 0.1 = 1.4. Nod has a blink
    /// track, which Stand lacks, and is reached through a fade of 1.
    /// </summary>
    private static readonly AnimatorController Nodding = AnimatorController.Parse("Nodding", """
        { "parameters": { "Nod": "bool" },
          "layers": [{ "states": [
            { "name": "Stand", "clip": { "tracks": { "hips.position": [[0, 0, -0.1, 0]] } },
              "transitions": [{ "when": ["Nod"], "to": "Nod", "fade": 1 }] },
            { "name": "Nod", "clip": { "tracks": { "head.rotation": [[0, 0.3, 0, 0, 1]],
                "expression.blink": [[0, 0.5]] } } } ] }] }
        """);

    private readonly TestHost host = new();
    private readonly SceneObject target = new("Origin") { Layer = 5 };
    private readonly Bone root = Chain(("Root", 0), ("Hips", 1), ("Head", 0.5f), ("Hair", 0.1f), ("Tip", -0.2f));
    private readonly Avatar rig =
        new() { HumanBoneMap = { ["Hips"] = "Hips", ["Head"] = "Head" }, SkeletonBoneMap = { ["Head"] = Transform.Identity } };
    private readonly List<DefaultPartState> parts = [Part("Face"), Part("Body")];
    private readonly SceneAvatarBuilder builder;

    public SceneAvatarBuilderTests() => builder = new SceneAvatarBuilder(
        new(new ShaderLibrary.Entry("Toon", Shader.Require(Shader.ToonName), [new("Tint", "_Color"), new("Mode", "_BlendMode")])),
        target);

    public void Dispose() => host.Dispose();

    [Fact]
    public void The_first_build_makes_bones_renderers_and_a_rig_without_being_asked_to_update_the_avatar()
    {
        Material(parts[0]).FloatArrayParameters["Mode"] = [(int)ToonBlendMode.Cutout];
        // Lost matches no blend shape and is only logged, while Shut matches one by its CompatKey
        // and sets weight 20.
        parts[0].BlendShapeValues = new() { ["Lost"] = 1, ["Shut"] = 20 };
        Build();
        host.Step();

        var face = RendererOf("Face");
        // The mesh names Head and Tail; no bone is called Tail, so its slot stays null.
        Assert.Equal([target.FindDescendant("Head"), null], face.Bones);
        Assert.Equal((Color.Black, RenderQueues.Cutout, 20),
            (face.Material!.GetColor("_Color"), face.Material.RenderQueue, face.GetBlendShapeWeight(0)));
        Assert.All(target.SelfAndDescendants(), built => Assert.Equal(5, built.Layer));
        Assert.Equal(1.4f, builder.GetHumanoidBoneTransform(HumanBone.Head)!.Value.Position.Y, 1e-5f);
        Assert.Equal((true, false), (builder.GetBoneTransform("Tip").HasValue, builder.GetBoneTransform("Root").HasValue));
        Assert.Equal("BlendShape compatKey: Lost not found", Assert.Single(host.Entries).Text);
    }

    [Fact]
    public void Only_what_has_a_greater_revision_is_built_again()
    {
        Build();
        var (face, body) = (RendererOf("Face"), RendererOf("Body"));
        var (faceMesh, bodyMesh, faceMaterial, avatar) =
            (face.Mesh, body.Mesh, face.Material, target.GetComponent<Animator>()!.Avatar);
        foreach (var part in parts)
            Material(part).ColorArrayParameters["Tint"] = [Color.White];

        // Both colours were changed above, but only the face's material and the body's mesh get a
        // new revision. So the body stays black although its input is white, and the face's
        // material object is updated in place.
        Material(parts[0]).Revision++;
        ((DefaultMeshState)parts[1].MeshState).Revision++;
        Build();

        Assert.Equal((faceMesh, faceMaterial, avatar), (face.Mesh, face.Material, target.GetComponent<Animator>()!.Avatar));
        Assert.Equal((Color.White, Color.Black), (face.Material!.GetColor("_Color"), body.Material!.GetColor("_Color")));
        Assert.NotSame(bodyMesh, body.Mesh);
        Assert.Equal(3, body.Mesh!.VertexCount);
    }

    [Fact]
    public void A_part_that_has_left_takes_along_all_that_no_other_part_uses()
    {
        // Both parts share one material state, so the material has to outlive the body and go only
        // with the builder.
        parts[1].MaterialStates = parts[0].MaterialStates;
        Build();
        var (body, mesh, shared) = (RendererOf("Body"), RendererOf("Body").Mesh!, RendererOf("Body").Material!);
        parts.RemoveAt(1);
        Build();
        host.Step();
        Assert.Equal((false, false, true), (body.IsAlive, mesh.IsAlive, shared.IsAlive));

        builder.Dispose();
        host.Step();
        Assert.Equal((false, 0, 1), (shared.IsAlive, target.Children.Count, target.Components.Count));
    }

    [Theory]
    [InlineData("Head")]
    [InlineData("Root")]
    public void A_rebuild_with_a_renamed_bone_binds_the_renderers_anew_and_the_animator_plays_on_without_a_jump(string renamed)
    {
        Build();
        host.Step();
        builder.AnimatorSetBool("Nod", true);
        host.Step(31);
        // Read just before the rebuild and compared exactly afterwards with no step between, so a
        // restarted animator or a reset pose would show.
        var (oldHead, before) = (target.FindDescendant("Head")!, builder.GetHumanoidBoneTransform(HumanBone.Head)!.Value);

        Rename(renamed);
        Build(needsUpdateAvatar: true);

        var head = target.GetComponent<Animator>()!.GetBone(HumanBone.Head);
        Assert.False(oldHead.IsAlive);
        Assert.Same(head, RendererOf("Face").Bones[0]);
        Assert.Equal(before, builder.GetHumanoidBoneTransform(HumanBone.Head)!.Value);
        host.Step(31);
        Assert.Equal(50, RendererOf("Face").GetBlendShapeWeight(0));
        Assert.Empty(host.Entries);
    }

    [Fact]
    public void Expressions_add_to_the_weights_of_the_part_and_move_on_to_a_new_face_at_once()
    {
        Build();
        builder.AnimatorSetBool("Nod", true);
        host.Step(2);

        parts[0] = Part("NewFace");
        parts[0].BlendShapeValues = new() { ["Shut"] = 20 };
        Build();
        // Two builds without a step: the blink must reach the new face right away and be added
        // only once, 20 + 50 = 70 and not 120.
        Build();
        Assert.Equal(70, RendererOf("NewFace").GetBlendShapeWeight(0));
    }

    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 30)]
    public void Clips_keep_the_turn_that_a_slider_gave_a_bone_only_when_it_is_in_the_reset_mask(bool isMasked, float yaw)
    {
        // Stand has no head track. The unmasked head returns to 0, the masked one keeps the 30
        // degrees.
        root.GetBone("Head")!.Transform = new Transform(Vector3.UnitY, MathUtil.Euler(0, 30, 0), Vector3.One);
        rig.HumanBoneTPoseResetMask = isMasked ? ["Head"] : [];
        Build();
        host.Step();
        Assert.Equal(yaw, target.FindDescendant("Head")!.Transform.EulerAngles.Y, 0.01f);
    }

    [Theory]
    [InlineData("shader", "\"Chalk\"")]
    [InlineData("key", "\"Gloss\"")]
    [InlineData("mesh", "vertex 9")]
    public void A_faulty_part_is_logged_and_the_next_build_mends_all_that_was_left_undone(string fault, string named)
    {
        Build();
        var added = Part("Hat");
        // Placed ahead of the sound parts, and added before Rename so that the hat's mesh takes
        // the new bone name too.
        parts.Insert(0, added);
        Rename("Head");
        Material(added).ShaderId = fault == "shader" ? "Chalk" : "Toon";
        Material(added).FloatArrayParameters[fault == "key" ? "Gloss" : "Mode"] = [0];
        added.MeshState.GetMesh().Submeshes[0].Indices[0] = fault == "mesh" ? 9 : 0;
        Build(needsUpdateAvatar: true);
        Assert.Contains(named, Assert.Single(host.Errors).Text);

        Material(added).ShaderId = "Toon";
        Material(added).FloatArrayParameters.Clear();
        added.MeshState.GetMesh().Submeshes[0].Indices[0] = 0;
        // No revision is raised and no avatar update is asked for: the builder itself has to
        // remember what the failed build left undone, the renamed bone included.
        Build();
        host.Step();

        var head = target.GetComponent<Animator>()!.GetBone(HumanBone.Head)!;
        Assert.Equal(1.4f, head.Transform.Position.Y, 1e-5f);
        Assert.All(target.GetComponentsInTree<SkinnedRenderer>(), renderer =>
            Assert.Equal((head, 3), (renderer.Bones[0], renderer.Mesh!.VertexCount)));
        Assert.Single(host.Errors);
    }

    [Fact]
    public void Springs_settle_when_they_are_made_keep_their_rest_through_builds_and_go_with_their_part()
    {
        // Broken throws in each callback and stands before the springs, whose own callbacks must
        // still run.
        WearSprings(new Broken());
        Build();
        var (spring, hair) = (target.GetComponent<SpringBone>()!, target.FindDescendant("Hair")!.Transform);
        Assert.Equal([hair.Owner, null], spring.RootBones);
        Assert.Equal("Root", spring.Center!.Name);
        Assert.InRange(hair.LocalEulerAngles.Z, 5, 45);

        host.Step(30);
        Build();
        // A build puts the hair back to its rest pose, so the swing does not become the new rest.
        Assert.Equal((Quaternion.Identity, true), (hair.LocalRotation, spring.Enabled));

        parts.RemoveAt(2);
        Build();
        host.Step(5);
        Assert.Equal((false, Quaternion.Identity), (spring.IsAlive, hair.LocalRotation));
        Assert.Empty(target.GetComponentsInTree<SpringColliderGroup>());
        Assert.All(host.Errors, error => Assert.IsType<NotSupportedException>(error.Exception));
    }

    [Theory]
    [InlineData(false, 0.01f)]
    [InlineData(true, 0.02f)]
    public void Colliders_grow_with_their_bone_when_the_pose_is_rebuilt(bool needsUpdateAvatar, float radius)
    {
        WearSprings();
        Build();
        root.GetBone("Head")!.Transform = new Transform(Vector3.UnitY, Quaternion.Identity, new Vector3(1, 8, 1));
        Build(needsUpdateAvatar);

        // The group on the unknown bone Wing is left out. A scale of (1, 8, 1) counts as 2, the
        // cube root of its product, and applies to radius and offset alike: 0.02 and 2. Without
        // the avatar update both stay as they were.
        var sphere = Assert.Single(Assert.Single(target.GetComponent<SpringBone>()!.ColliderGroups)!.Colliders);
        Assert.Equal(radius, sphere.Radius, 1e-6f);
        Assert.Equal(radius * 100, sphere.Offset.Z, 1e-4f);
    }

    /// <summary>
    /// Each bone becomes the only child of the one before it, raised by Up from its parent. The
    /// list must not be empty, since the first entry is read unconditionally.
    /// </summary>
    private static Bone Chain(params (string Id, float Up)[] bones)
    {
        var bone = new Bone { Id = bones[0].Id, Transform = Transform.Identity with { Position = Vector3.UnitY * bones[0].Up } };
        if (bones.Length > 1)
            bone.AddChild(Chain(bones[1..]));

        return bone;
    }

    /// <summary>
    /// The name also serves as cache id of part, material and mesh. A name ending in Face brings
    /// the blend shape, so NewFace has it too.
    /// </summary>
    private static DefaultPartState Part(string name) => new()
    {
        Id = name,
        CacheId = name,
        MaterialStates =
            [new DefaultMaterialState { CacheId = name, ShaderId = "Toon", ColorArrayParameters = { ["Tint"] = [Color.Black] } }],
        MeshState = new DefaultMeshState
        {
            CacheId = name,
            Mesh = new Mesh
            {
                Vertices = new Vector3[3],
                Submeshes = [new() { Indices = [0, 1, 2] }],
                BoneNames = ["Head", "Tail"],
                BlendShapes = name.EndsWith("Face")
                    ? [new() { CompatKey = "Shut", PhysicalKey = Blink, Frames = [new() { Weight = 100 }] }]
                    : [],
            },
        },
    };

    private static DefaultMaterialState Material(DefaultPartState part) => (DefaultMaterialState)part.MaterialStates[0];

    /// <summary>
    /// Makes a new state at each call around the same parts, root and rig. Two parts with one Id
    /// would make ToDictionary throw.
    /// </summary>
    private void Build(bool needsUpdateAvatar = false) => builder.Build(
        new AvatarState(
            new Skeleton { RootBone = root }, parts.ToDictionary(part => part.Id, IPartState (part) => part), rig, Nodding),
        blendShapeState: null,
        needsUpdateAvatar);

    private SkinnedRenderer RendererOf(string part) => target.FindChild(part)!.GetComponent<SkinnedRenderer>()!;

    private void Rename(string id)
    {
        var bone = root.GetBone(id)!;
        bone.Id = "Renamed";
        if (id != "Head")
            return;

        // Children are keyed by id, so the dictionary is made anew; Head is the only child of
        // Hips, so none is lost. The rig and the meshes refer to the head by name and must follow,
        // whereas neither names the root.
        root.GetBone("Hips")!.Children = new() { [bone.Id] = bone };
        rig.HumanBoneMap["Head"] = bone.Id;
        parts.ForEach(part => part.MeshState.GetMesh().BoneNames[0] = bone.Id);
    }

    private void WearSprings(params IAttachmentDelegate[] before)
    {
        var settings = new SerializableVRMSpringBoneAttachmentSettings
        {
            StiffnessForce = 1,
            GravityPower = 0.5f,
            GravityDir = Vector3.UnitX,
            DragForce = 0.4f,
            RootBonesId = ["Hair", "Ribbon"],
            ColliderGroups =
            [
                new() { AttachedBoneName = "Wing" },
                new() { AttachedBoneName = "Head", Colliders = [new() { Offset = Vector3.UnitZ, Radius = 0.01f }] },
            ],
        };
        // A dummy part brings no renderer mesh and only carries the delegates; those given by the
        // caller come ahead of the springs.
        parts.Add(new DefaultPartState
        {
            Id = "Springs",
            CacheId = "Springs",
            IsDummyPart = true,
            MeshState = new DummyMeshState(),
            AttachmentDelegates = [.. before, new VRMSpringBoneAttachmentDelegate(settings)],
        });
    }

    private sealed class Broken : IAttachmentDelegate
    {
        public void PreBuild(PreBuildEventArgs e) => Dispose();
        public void PostBuild(PostBuildEventArgs e) => Dispose();
        public void Detached(DetachedEventArgs e) => Dispose();
        public void Dispose() => throw new NotSupportedException();
    }
}
