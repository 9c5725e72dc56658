/*
 * Passes a line's words straight through to two text components set from outside, and keeps no
 * copy of them.
 */
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.UI;

/// <summary>One line of the chat log: who said what.</summary>
public sealed class Log : Component
{
    [Setting]
    public TextGraphic? MessageTextComponent { get => field.OrNull(); set; }

    [Setting]
    public TextGraphic? UserTextComponent { get => field.OrNull(); set; }

    /// <summary>
    /// Without a component, reading gives an empty string and writing does nothing.
    /// </summary>
    public string MessageText { get => MessageTextComponent?.Text ?? ""; set => MessageTextComponent?.Text = value; }

    public string UserText { get => UserTextComponent?.Text ?? ""; set => UserTextComponent?.Text = value; }
}
