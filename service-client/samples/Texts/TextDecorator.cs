namespace KelvoSDK.Decorator;

/// <summary>Builds rich text. Each call wraps all that has been built so far.</summary>
public sealed class TextDecorator(string baseText)
{
    public string Text { get; private set; } = baseText;

    public TextDecorator Color(string colorKey)
    {
        Text = $"<color={colorKey}>{Text}</color>";
        return this;
    }

    public TextDecorator Bold()
    {
        Text = $"<b>{Text}</b>";
        return this;
    }
}
