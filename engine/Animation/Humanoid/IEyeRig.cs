namespace Kelvo.Engine.Animation;

/// <summary>A component above a humanoid's head that has the last word on its eyes, whichever animator moves the body.</summary>
public interface IEyeRig
{
    /// <summary>Is given how clips and look-at would turn the eyes in the head, and leaves what their bones are to do.</summary>
    void Follow(ref Quaternion left, ref Quaternion right);
}
