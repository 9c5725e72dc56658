namespace Kelvo.Engine.Hosting;

/// <summary>Asks the window for typed text, and with it for the system's input method.</summary>
public static class TextInput
{
    /// <summary>The pixels that the input method keeps its candidates next to; null while no text is wanted.</summary>
    public static Rect? CaretArea { get; private set; }

    public static bool IsActive => CaretArea is not null;

    /// <summary>Starts text input, or tells where the caret has moved.</summary>
    public static void Start(Rect caretArea) => CaretArea = caretArea;

    /// <summary>Ends text input and drops what is being composed.</summary>
    public static void Stop()
    {
        CaretArea = null;
        WindowHost.Current?.ApplyTextInput();
    }
}
