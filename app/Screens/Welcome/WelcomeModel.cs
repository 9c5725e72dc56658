using Kelvo.Welcome;

namespace Kelvo.Main.Welcome;

/// <summary>What the welcome screen needs of the program: a place in the scene for its showcase, and where that lies.</summary>
public sealed class WelcomeModel
{
    public required WelcomeShowcaseManager welcomeShowcaseManager;

    /// <summary>The built content, from which the showcase is read without any service. Without one it stays empty.</summary>
    public string? contentFolder;
}
