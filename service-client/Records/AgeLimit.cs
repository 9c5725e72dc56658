namespace KelvoSDK;

/// <summary>An upload's age limit is sent by its name.</summary>
public enum EnumAgeLimit
{
    normal,
    r15,
    r18,
}

/// <summary>A reply words an age limit as three flags.</summary>
public struct AgeLimit
{
    public bool is_r18;
    public bool is_r15;
    public bool is_adult;
}
