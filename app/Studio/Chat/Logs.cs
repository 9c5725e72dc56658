using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.UI;

/// <summary>The chat log: copies of a template line in the scroll view on the same object, the newest at the bottom.</summary>
public sealed class Logs : Component, ILateUpdate
{
    /// <summary>A view that is this near to the bottom follows the newest line, and opens at it.</summary>
    private const float NearBottom = 0.3f + 1e-5f;

    private readonly List<Log> messages = [];
    private bool isBottomDue;

    [Setting]
    public Log? LogOrigin { get => field.OrNull(); set; }

    private ScrollView View =>
        Owner.GetComponent<ScrollView>() ?? throw new InvalidOperationException($"{this} needs a scroll view.");

    private bool IsNearBottom => View.NormalizedPosition.Y <= NearBottom;

    public void Add(string messageStr, string userStr)
    {
        isBottomDue |= IsActiveAndEnabled && IsNearBottom;
        if (LogOrigin?.Owner.Clone(View.Content?.Owner).GetComponent<Log>() is not { } line)
            return;

        messages.Add(line);
        line.MessageText = messageStr;
        line.UserText = userStr;
        line.Owner.IsActive = true;
    }

    public void Clear()
    {
        foreach (var line in messages)
            line.Owner.Destroy();

        messages.Clear();
    }

    /// <summary>
    /// Lines that came while the log was hidden have no size yet, so the scrolling waits until they are shown too.
    /// </summary>
    protected override void OnEnabled() => isBottomDue = IsNearBottom;

    void ILateUpdate.LateUpdate()
    {
        if (isBottomDue)
            View.ScrollTo(Axis.Y, 0);

        isBottomDue = false;
    }
}
