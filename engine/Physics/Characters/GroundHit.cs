namespace Kelvo.Engine.Physics;

/// <summary>What a character has under its feet.</summary>
public record struct GroundHit
{
    public Vector3 Point { get; set; }

    /// <summary>The normal of the contact, which leans where the round bottom of a capsule rests on an edge.</summary>
    public Vector3 Normal { get; set; }

    public float Distance { get; set; }

    public Collider? Collider { get; set; }

    public RigidBody? Body { get; set; }

    /// <summary>The normal of the surface itself.</summary>
    public Vector3 SurfaceNormal { get; set; }

    public bool IsOnGround { get; set; }

    /// <summary>Whether the character can stand there.</summary>
    public bool IsValidGround { get; set; }

    public bool IsOnLedgeSolidSide { get; set; }

    public bool IsOnLedgeEmptySide { get; set; }

    /// <summary>How far the character's axis is from the ledge.</summary>
    public float LedgeDistance { get; set; }

    public bool IsOnStep { get; set; }

    public float StepHeight { get; set; }

    public void SetFrom(RaycastHit hit)
    {
        Point = hit.Point;
        Normal = hit.Normal;
        Distance = MathF.Max(0, hit.Distance);
        Collider = hit.Collider;
        Body = hit.Body;
    }
}
