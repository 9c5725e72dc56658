using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Animation;

/// <summary>One facial expression of an <see cref="ExpressionSet"/>.</summary>
public sealed class Expression
{
    /// <summary>What an expression that shuts the eyes itself suppresses.</summary>
    public static string[] Blinks => ["blink", "blinkLeft", "blinkRight"];

    /// <summary>
    /// The name that clips use: joy, angry, sorrow, fun, surprised, blink, blinkLeft, blinkRight, a, i, u, e, o.
    /// </summary>
    [Setting]
    public string Name { get; set; } = "";

    [Setting]
    public ExpressionShape[] Shapes { get; set; } = [];

    [Setting]
    public ExpressionValue[] Values { get; set; } = [];

    /// <summary>It is either off or, beyond half its weight, fully on: a drawn face that is swapped has no half way.</summary>
    [Setting]
    public bool IsBinary { get; set; }

    /// <summary>The expressions that do not show while this one does.</summary>
    [Setting]
    public string[] Suppresses { get; set; } = [];
}

/// <summary>One blend shape that an <see cref="Expression"/> moves.</summary>
public sealed class ExpressionShape
{
    [Setting]
    public SkinnedRenderer? Renderer { get => field.OrNull(); set; }

    /// <summary>The place among the blend shapes of the renderer's mesh.</summary>
    [Setting]
    public int Index { get; set; }

    /// <summary>What the expression adds to the shape's weight when it is fully on; 100 is the whole shape.</summary>
    [Setting]
    public float Weight { get; set; } = 100;

    /// <summary>The shape's weight without any expression.</summary>
    [Setting]
    public float RestWeight { get; set; }
}
