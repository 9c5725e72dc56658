using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Vrm;

/// <summary>The picture of head and shoulders by which other programs list a VRM file.</summary>
internal static class Portrait
{
    private const int Pixels = 512;

    /// <summary>The share of the height of the eyes that the picture shows.</summary>
    private const float Reach = 0.3f;

    private const float FieldOfView = 15;

    /// <summary>Photographs an inactive, normalised model in the T-pose; null when it does not say where its eyes are.</summary>
    public static Picture? Take(SceneObject model)
    {
        if (model.GetComponent<FirstPerson>() is not { Bone: not null, EyePoint: { Y: > 0 } eyes })
            return null;

        var distance = eyes.Y * Reach / 2 / MathF.Tan(FieldOfView / 2 * MathUtil.DegreesToRadians);
        var studio = new SceneObject("Portrait");
        List<Light> lights = [.. Light.Running];
        var ambient = Light.Ambient;
        try
        {
            // Whatever stage is on show, the portrait has a light of its own.
            lights.ForEach(light => light.Enabled = false);
            Light.Ambient = Light.DefaultAmbient;
            model.IsActive = true;
            LowerArms(model, 70);
            studio.Transform.Position = eyes + Vector3.UnitZ * distance;
            studio.Transform.LookAt(eyes);
            new SceneObject("Light", studio).AddComponent<Light>().Transform.LocalRotation = MathUtil.Euler(15, 15, 0);
            var camera = studio.AddComponent(new Camera
            {
                Enabled = false,
                FieldOfView = FieldOfView,
                Near = distance / 4,
                Far = distance * 4,
                BackgroundColor = new Color(0.8f, 0.87f, 0.94f),
            });
            return Snapshot.Take(model, camera, Pixels, Pixels);
        }
        finally
        {
            LowerArms(model, 0);
            model.IsActive = false;
            studio.DestroyNow();
            lights.ForEach(light => light.Enabled = true);
            Light.Ambient = ambient;
        }
    }

    private static void LowerArms(SceneObject model, float degrees)
    {
        var animator = model.GetComponent<Animator>();
        animator?.GetBone(HumanBone.LeftUpperArm)?.Transform.LocalEulerAngles = new Vector3(0, 0, degrees);
        animator?.GetBone(HumanBone.RightUpperArm)?.Transform.LocalEulerAngles = new Vector3(0, 0, -degrees);
    }
}
