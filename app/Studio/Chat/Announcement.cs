using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.UI;

/// <summary>Shows a notice for a while in the text on the same object.</summary>
public sealed class Announcement : Component, IUpdate
{
    private const int ShowingDurationBySec = 5;

    private double lastShowTimeBySec;

    private TextGraphic? Label => Owner.GetComponent<TextGraphic>();

    public void Show(string message)
    {
        lastShowTimeBySec = Time.Now;
        if (Label is { } label)
        {
            label.Text = message;
            label.Enabled = true;
        }
    }

    void IUpdate.Update()
    {
        if (Time.Now - lastShowTimeBySec > ShowingDurationBySec)
            Label?.Enabled = false;
    }
}
