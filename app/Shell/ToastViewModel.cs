/*
 * Holds what the toast displays and drives its animation. Both public methods end in Show and
 * differ only in their colors; without an animator the properties still change, but nothing is
 * played.
 */
using Kelvo.Engine.Animation;

namespace Kelvo.Main;

/// <summary>A short message that leaves by itself. A new one cuts off the one before it.</summary>
public sealed class ToastViewModel(Resources resources) : ViewModel(resources)
{
    private const int LongestShortMessage = 40;

    public Animator? Animator { get => field.OrNull(); set => Set(ref field, value); }

    public string Message { get; private set => Set(ref field, value); } = "";

    public Color ForegroundColor { get; private set => Set(ref field, value); } = White;

    public Color BackgroundColor { get; private set => Set(ref field, value); } = Gray70;

    public void ShowAndForget(string message) => Show(message, White, Gray70);

    public void ShowWarningAndForget(string message) => Show(message, Assertive, Assertive2);

    private void Show(string message, Color foreground, Color background)
    {
        // Going back to idle first lets the trigger below restart a toast that is still running.
        Animator?.Play("Idle");
        Message = message;
        ForegroundColor = foreground;
        BackgroundColor = background;
        // 40 characters still count as short, 41 as long.
        Animator?.SetBool("IsLong", message.Length > LongestShortMessage);
        Animator?.SetTrigger("Activate");
    }
}
