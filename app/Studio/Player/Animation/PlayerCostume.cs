using Kelvo.Engine.Drawing;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.Player;

/// <summary>
/// Holds what the costume layer of its object's animator shows: the hearts that a blown kiss leaves in the air. They exist only
/// while this is enabled.
/// </summary>
public sealed class PlayerCostume : Component
{
    /// <summary>The controllers hide the child of this name, so it is none that a model's own clothes would have.</summary>
    public const string ObjectName = "BlownKissHearts";

    private const int OutlinePoints = 40;

    private SceneObject? hearts;
    private GpuMesh? mesh;
    private RenderMaterial? material;

    /// <summary>Puts the hearts before the middle of the object's head sphere.</summary>
    public void FitToHead() =>
        hearts?.Transform.LocalPosition = Owner.GetComponent<SphereCollider>()!.Center + new Vector3(0, 0, 0.3f);

    protected override void OnEnabled()
    {
        material = ToonMaterial.Plain("Heart", lit: new(1, 0.42f, 0.56f), shade: new(0.93f, 0.30f, 0.50f));
        mesh = Heart();
        hearts = new SceneObject(ObjectName, Owner, active: false) { Layer = Owner.Layer };
        Add("Small", new(-0.17f, 0, 0), 0.022f, -12);
        Add("Middle", new(-0.27f, 0.08f, 0.05f), 0.034f, 16);
        Add("Large", new(-0.40f, 0.21f, 0.08f), 0.05f, 24);
        FitToHead();

        void Add(string name, Vector3 place, float size, float tilt)
        {
            var heart = new SceneObject(name, hearts) { Layer = Owner.Layer };
            heart.Transform.LocalPosition = place;
            heart.Transform.LocalEulerAngles = new Vector3(0, 0, tilt);
            heart.Transform.LocalScale = new Vector3(size);
            heart.AddComponent(new MeshRenderer { Mesh = mesh, Materials = [material] });
        }
    }

    protected override void OnDisabled()
    {
        hearts?.DestroyNow();
        mesh?.DestroyNow();
        material?.DestroyNow();
        hearts = null;
    }

    /// <summary>A cushion two units wide: the outline, and a point before and behind its middle.</summary>
    private static GpuMesh Heart()
    {
        var outline = Enumerable.Range(0, OutlinePoints).Select(i => i * MathF.Tau / OutlinePoints).Select(t => new Vector3(
            MathF.Pow(MathF.Sin(t), 3),
            (13 * MathF.Cos(t) - 5 * MathF.Cos(2 * t) - 2 * MathF.Cos(3 * t) - MathF.Cos(4 * t)) / 16,
            0));
        Vector3[] vertices = [.. outline, new(0, 0, 0.45f), new(0, 0, -0.45f)];
        var mesh = new GpuMesh("Heart") { Vertices = vertices, Normals = [.. vertices.Select(MathUtil.Normalize)] };
        mesh.SetSubmesh(0, [.. Enumerable.Range(0, OutlinePoints).SelectMany(Faces)]);
        return mesh;

        static int[] Faces(int i) => [OutlinePoints, (i + 1) % OutlinePoints, i, OutlinePoints + 1, i, (i + 1) % OutlinePoints];
    }
}
