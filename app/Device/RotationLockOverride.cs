namespace Kelvo.Util;

/// <summary>Tells whether the user has switched automatic rotation off, which on a desktop nobody can.</summary>
public static class RotationLockOverride
{
    public static bool GetRotationLockOverride() => false;
}
