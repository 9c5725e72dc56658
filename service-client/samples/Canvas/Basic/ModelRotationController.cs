using Kelvo.Engine.Hosting;

namespace KelvoSDK.Example;

/// <summary>Turns its object by half a turn for a drag across the whole window.</summary>
public sealed class ModelRotationController : SceneComponent, IUpdate
{
    public void Reset() => Transform.Rotation = Quaternion.Identity;

    public void Update()
    {
        if (Fingers.All is [var finger])
            Transform.Rotation *= MathUtil.AngleAxis(-finger.Delta.X / Screen.Width * 180, Vector3.UnitY);
    }
}
