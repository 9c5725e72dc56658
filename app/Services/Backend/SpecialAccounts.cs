using Kelvo.Desktop;

namespace Kelvo;

/// <summary>Knows the reviewers' accounts, which are also offered the catalogue's test items.</summary>
public static class SpecialAccounts
{
    public static bool CheckAppleDemoAccount(string? userId) =>
        userId is not null && DesktopSettings.Current.DemoAccountIds.Contains(userId);
}
