using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.Player;

/// <summary>What the costume layer of a player's controller shows: the hearts that a blown kiss leaves in the air.</summary>
internal static class PlayerCostume
{
    private const int OutlinePoints = 40;

    /// <summary>The AR stage makes a player for each visit, and nobody would destroy a mesh of its own.</summary>
    private static GpuMesh SharedHeart => field = field.OrNull() ?? Heart();

    public static void AddTo(SceneObject player)
    {
        var material = new RenderMaterial(Shader.ToonName) { Name = "Heart" };
        material.SetColor("_Color", new Color(1, 0.42f, 0.56f));
        material.SetColor("_ShadeColor", new Color(0.93f, 0.30f, 0.50f));
        ToonMaterial.Validate(material, isBlendModeChangedByUser: true);

        var costume = new SceneObject("Costume", player, active: false) { Layer = player.Layer };
        costume.Transform.LocalPosition = new Vector3(0, 1.35f, 0.3f);
        Add("Small", new(-0.17f, 0, 0), 0.022f, -12);
        Add("Middle", new(-0.27f, 0.08f, 0.05f), 0.034f, 16);
        Add("Large", new(-0.40f, 0.21f, 0.08f), 0.05f, 24);

        void Add(string name, Vector3 place, float size, float tilt)
        {
            var heart = new SceneObject(name, costume) { Layer = player.Layer };
            heart.Transform.LocalPosition = place;
            heart.Transform.LocalEulerAngles = new Vector3(0, 0, tilt);
            heart.Transform.LocalScale = new Vector3(size);
            heart.AddComponent(new MeshRenderer { Mesh = SharedHeart, Materials = [material] });
        }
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
