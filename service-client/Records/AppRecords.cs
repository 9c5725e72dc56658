namespace KelvoSDK.Extension.KelvoApp;

/// <summary>This is the account that is signed in, and whether it has accepted the privacy policy.</summary>
public sealed class KelvoAccount
{
    public string? locale;
    public UserDetail user_detail;
    public AgeLimit age_limit;
    public bool is_user_privacy_policy_accepted;
}

/// <summary>This is a file that the service offers to the program.</summary>
public sealed class ResourceFile
{
    public string? id;
    public string? name;
    public string? url;
    public int schema_version;
    public int size;
}
