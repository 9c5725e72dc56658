using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.UI;

/// <summary>Shows a notice for a while in the text on the same object.</summary>
public sealed class Announcement : Component, IUpdate
{
    private const int ShowingDurationBySec = 5;

    private double lastShowTimeBySec;

    /// <summary>What lies behind the text, and comes and goes with it.</summary>
    [Setting]
    public Graphic? Ground { get => field.OrNull(); set; }

    private TextGraphic? Label => Owner.GetComponent<TextGraphic>();

    public void Show(string message)
    {
        lastShowTimeBySec = Time.Now;
        Label?.Text = message;
        SetShown(true);
    }

    void IUpdate.Update()
    {
        if (Time.Now - lastShowTimeBySec > ShowingDurationBySec)
            SetShown(false);
    }

    private void SetShown(bool isShown)
    {
        Label?.Enabled = isShown;
        Ground?.Enabled = isShown;
    }
}
