using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Animation;

/// <summary>Lets a piece of scenery turn, swing, bob and flow for ever, about the pose in which it starts.</summary>
public sealed class SceneryMotion : Component, IUpdate
{
    private Vector3 restPosition;
    private Quaternion restRotation;
    private double elapsed;

    /// <summary>What it turns and swings about, in its parent's space.</summary>
    [Setting]
    public Vector3 Axis { get; set; } = Vector3.UnitY;

    [Setting]
    public float DegreesASecond { get; set; }

    /// <summary>How far it swings to either side.</summary>
    [Setting]
    public float SwingDegrees { get; set; }

    /// <summary>How far it rises and sinks.</summary>
    [Setting]
    public float BobMetres { get; set; }

    /// <summary>The time of one swing or bob, there and back.</summary>
    [Setting]
    public float Seconds { get; set; } = 6;

    /// <summary>How far the texture of the object's renderer moves in a second, in its own widths and heights.</summary>
    [Setting]
    public Vector2 Flow { get; set; }

    void IUpdate.Update()
    {
        elapsed += Time.Delta;
        var wave = Seconds > 0 ? (float)double.SinPi(2 * elapsed / Seconds) : 0;
        var degrees = (float)(elapsed * DegreesASecond % 360) + wave * SwingDegrees;
        Transform.LocalPosition = restPosition + Vector3.UnitY * wave * BobMetres;
        Transform.LocalRotation = MathUtil.AngleAxis(degrees, Axis) * restRotation;
        if (Flow == Vector2.Zero)
            return;

        var offset = new Vector2((float)(elapsed * Flow.X % 1), (float)(elapsed * Flow.Y % 1));
        foreach (var material in Owner.GetComponent<Renderer>()?.OwnMaterials() ?? [])
            material?.SetTextureOffset(Shader.MainTexture, offset);
    }

    protected override void OnStarted()
    {
        restPosition = Transform.LocalPosition;
        restRotation = Transform.LocalRotation;
    }
}
