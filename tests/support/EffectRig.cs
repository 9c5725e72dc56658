using Kelvo.Engine;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.PostProcessing;
using Kelvo.Engine.Scenes;
using Kelvo.Studio;
using Kelvo.Studio.PostProcessing;

namespace Kelvo.Testing;

/// <summary>A stage's camera with its effects and its focus, at the origin, looking along +Z at cards that are held up.</summary>
public sealed class EffectRig
{
    public EffectRig(int width, int height)
    {
        var rig = new SceneObject("Rig");
        Camera = rig.AddComponent(new Camera { Target = new RenderTexture(width, height), FieldOfView = 90, Enabled = false });
        Layer = rig.AddComponent<PostProcessLayer>();
        Manager = rig.AddComponent(
            new PostProcessProfileManager { Volume = PostProcessVolume.Create(rig, PostProcessProfileManager.WorkingPriority) });
        Focus = rig.AddComponent(new FocusController { Camera = Camera });
        Focus.Initialize();
    }

    public Camera Camera { get; }

    public PostProcessLayer Layer { get; }

    public PostProcessProfileManager Manager { get; }

    public FocusController Focus { get; }

    /// <summary>Holds up a picture that fills the view's height, between two shares of its width.</summary>
    public void Show(Picture picture, float distance = 2, float left = 0, float right = 1)
    {
        var (from, to) = ((2 * left - 1) * Camera.Aspect, (2 * right - 1) * Camera.Aspect);
        var mesh = new GpuMesh("Card")
        {
            Vertices = [new(from, -1, 1), new(from, 1, 1), new(to, 1, 1), new(to, -1, 1)],
            Uv = [new(left, 0), new(left, 1), new(right, 1), new(right, 0)],
        };
        mesh.SetSubmesh(0, [0, 1, 2, 3], MeshTopology.Quads);
        var material = new RenderMaterial(Shader.UnlitName);
        material.SetTexture("_MainTex", new Texture2D(picture, hasMipmaps: true) { Wrap = TextureWrap.Clamp });
        new SceneObject("Card").AddComponent(new MeshRenderer { Mesh = mesh, Material = material }).Transform.LocalScale =
            new Vector3(distance);
    }

    /// <summary>Makes these effects the filter, switched on and with all their values.</summary>
    public void Apply(params EffectSettings[] effects)
    {
        Array.ForEach(effects, effect => effect.SetAllOverrides(true));
        Manager.ApplyProfile(new PostProcessProfile(effects));
    }

    public Picture Draw()
    {
        Camera.Render();
        return Camera.Target!.ReadBack();
    }

    /// <summary>Draws once into a texture of another size, as the shutter does.</summary>
    public Picture Capture(int width, int height)
    {
        var view = Camera.Target;
        Camera.Target = new RenderTexture(width, height) { Samples = 4 };
        var photo = Draw();
        Camera.Target.DestroyNow();
        Camera.Target = view;
        return photo;
    }
}
