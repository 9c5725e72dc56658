using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.AR;

/// <summary>Where a ray has met a plane of the real world; the rotation turns +Y into the plane's normal.</summary>
public readonly record struct ARHit(Vector3 Position, Quaternion Rotation);

/// <summary>
/// The real room as the scene knows it: a level floor through this object, and a camera that is held still above it.
/// </summary>
public sealed class ARSessionOrigin : Component
{
    /// <summary>The still room was drawn from here, with this lens; see <c>room.py</c> beside the worlds' scripts.</summary>
    public const float EyeHeight = 1.4f, DegreesDown = 16, FieldOfView = 56, AimDistance = 2.5f;

    /// <summary>How far from the camera's foot the floor that is found reaches, in metres.</summary>
    public const float FloorReach = 8;

    /// <summary>How far from the camera's foot the still room's floor is free, up to the furniture at its back wall.</summary>
    public const float FreeFloor = 4.3f;

    public required ARSession Session { get; init; }

    public required Camera Camera { get; init; }

    /// <summary>
    /// The pixel at which to look for the floor. A phone is aimed at the floor and then raised to what stands there; this
    /// camera cannot be raised, so it aims below its centre, where a standing person fills the view.
    /// </summary>
    public Vector2 Aim => Camera.WorldToScreen(Transform.Position + Transform.Forward * AimDistance).AsVector2();

    /// <summary>Makes an origin below <paramref name="parent"/>, with its camera in place.</summary>
    public static ARSessionOrigin Create(SceneObject parent, ARSession session)
    {
        var origin = new SceneObject("SessionOrigin", parent);
        var eye = new SceneObject("Camera", origin);
        eye.Transform.LocalPosition = new Vector3(0, EyeHeight, 0);
        eye.Transform.LocalEulerAngles = new Vector3(DegreesDown, 0, 0);
        var camera = eye.AddComponent(new Camera { FieldOfView = FieldOfView, Far = 2 * ARCameraBackground.Distance });
        return origin.AddComponent(new ARSessionOrigin { Session = session, Camera = camera });
    }

    /// <summary>Casts a pixel of the camera against the floor; false while none is found, and beyond its bounds.</summary>
    public bool Raycast(Vector2 pixel, out ARHit hit)
    {
        hit = default;
        var ray = Camera.ScreenToRay(pixel);
        if (Session.State != ARSessionState.Tracking || ray.Direction.Y >= 0)
            return false;

        var foot = Transform.Position;
        var point = ray.PointAt((foot.Y - ray.Origin.Y) / ray.Direction.Y) with { Y = foot.Y };
        hit = new ARHit(point, Quaternion.Identity);
        return Vector3.Distance(point, foot) <= FloorReach;
    }
}
