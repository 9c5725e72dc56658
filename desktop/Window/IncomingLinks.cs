using Kelvo.Engine.Hosting;
using Kelvo.Engine.UI;

namespace Kelvo.Desktop;

/// <summary>Brings the program the links of the command line, of later starts and of the clipboard, on the main thread.</summary>
public static class IncomingLinks
{
    private static readonly Queue<string> Waiting = new();
    private static Action<string>? deliver;

    static IncomingLinks() => FrameLoop.Ended.AddListener(() =>
    {
        RawInput.Received.RemoveListener(Paste);
        Waiting.Clear();
        deliver = null;
    });

    /// <summary>Hands over what has waited and all that follows, always in the kelvo:// form.</summary>
    /// <param name="site">The address of the services, whose invitations count as links.</param>
    public static void Listen(Uri site, Action<string> onLink)
    {
        if (deliver is null)
            RawInput.Received.AddListener(Paste);

        deliver = text =>
        {
            if (Links.Find(text, site) is { } link)
                onLink(link);
        };
        while (Waiting.TryDequeue(out var text))
            deliver(text);
    }

    /// <summary>Takes a text that may hold a link. It waits until somebody listens.</summary>
    public static void Receive(string text)
    {
        if (deliver is null)
            Waiting.Enqueue(text);
        else
            deliver(text);
    }

    private static void Paste(InputEvent input)
    {
        if (input is KeyChanged { Key: Key.V, IsDown: true, IsRepeat: false, Modifiers: KeyModifiers.Control }
            && Focus.Current is not TextField { IsUsable: true })
            Receive(Clipboard.Text);
    }
}
