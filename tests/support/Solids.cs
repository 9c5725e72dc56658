using Kelvo.Engine.Drawing;
using Kelvo.Engine.Gltf;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;

namespace Kelvo.Testing;

/// <summary>Short ways to things that collide: a box, a walking character, the solids of a real world.</summary>
internal static class Solids
{
    public static BoxCollider Box(Vector3 min, Vector3 max, bool isTrigger = false)
    {
        var box = new SceneObject("Box").AddComponent(new BoxCollider { Size = max - min, IsTrigger = isTrigger });
        box.Transform.Position = (min + max) / 2;
        return box;
    }

    public static BoxCollider Floor() => Box(new Vector3(-50, -1, -50), new Vector3(50, 0, 50));

    /// <summary>A character of 1.6 m with its feet at <paramref name="position"/>.</summary>
    public static CharacterController Walker(Vector3 position, float speed = 5)
    {
        var walker = new SceneObject("Walker");
        walker.Transform.Position = position;
        walker.AddComponent(new CapsuleCollider { Radius = 0.2f, Height = 1.6f, Center = new Vector3(0, 0.8f, 0) });
        walker.AddComponent<RigidBody>();
        walker.AddComponent<GroundDetection>();
        walker.AddComponent<CharacterMovement>();
        return walker.AddComponent(new CharacterController { Speed = speed });
    }

    /// <summary>The path of a file of the floating town's art; programs run in <c>artifacts/bin/NAME/release</c>.</summary>
    public static string TownFile(string name) =>
        Path.GetFullPath($"../../../../content/art/worlds/ArdelMain/{name}", AppContext.BaseDirectory);

    public static GpuMesh TownMesh()
    {
        var source = GltfReader.Read(File.ReadAllBytes(TownFile("collision.glb")), GltfSpace.FacingPlusZ).Meshes[0];
        var mesh = new GpuMesh("Town") { Vertices = source.Positions, SubmeshCount = 1 };
        mesh.SetSubmesh(0, source.Submeshes[0].Indices);
        return mesh;
    }

    public static MeshCollider Mesh(GpuMesh mesh) => new SceneObject(mesh.Name).AddComponent(new MeshCollider { Mesh = mesh });
}
