using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Animation;

/// <summary>Spheres that move with a bone and keep the joints of a <see cref="SpringBone"/> out.</summary>
public sealed class SpringColliderGroup : Component
{
    [Setting]
    public SpringCollider[] Colliders { get; set; } = [];
}

/// <summary>One sphere, in metres of the world: whoever scales the bone scales these too.</summary>
public sealed class SpringCollider
{
    /// <summary>The way from the bone to the centre, along the bone's axes.</summary>
    [Setting]
    public Vector3 Offset { get; set; }

    [Setting]
    public float Radius { get; set; }
}
