using Kelvo.Engine.Scenes;

namespace Kelvo.UI;

/// <summary>Marks a layer that covers the stick and the jump button, so that their keys do not reach through it.</summary>
public sealed class KeyBlocker : Component
{
    private static int shownCount;

    public static bool IsAnyShown => shownCount > 0;

    protected override void OnEnabled() => shownCount++;

    protected override void OnDisabled() => shownCount--;
}
