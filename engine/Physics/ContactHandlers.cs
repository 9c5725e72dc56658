namespace Kelvo.Engine.Physics;

/// <summary>
/// A component that hears of overlaps in which one of the two colliders is a trigger and one belongs to a body. It lies on the
/// object of either collider, or on that of its body.
/// </summary>
public interface ITriggerHandler
{
    void OnTriggerEnter(Collider other);

    /// <summary>Also runs when either collider was disabled or destroyed, so <paramref name="other"/> may be dead.</summary>
    void OnTriggerExit(Collider other);
}

/// <summary>A component that hears when a moving body runs into a solid collider, on either side.</summary>
public interface ICollisionHandler
{
    void OnCollisionEnter(Collider other);
}
