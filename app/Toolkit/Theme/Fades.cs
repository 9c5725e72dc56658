namespace Kelvo.View.Colors;

// The number in a name is a step on a scale, not the alpha.

/// <summary>The faintest shade, for grounds.</summary>
public sealed class BlackFade10() : AlphaBlender(Color.Black, 0.04f);

/// <summary>A faint shade, for lines.</summary>
public sealed class BlackFade20() : AlphaBlender(Color.Black, 0.08f);

/// <summary>A light shade.</summary>
public sealed class BlackFade30() : AlphaBlender(Color.Black, 0.16f);

/// <summary>A middle shade, for frames and placeholders.</summary>
public class BlackFade40() : AlphaBlender(Color.Black, 0.32f);

/// <summary>A deep shade.</summary>
public class BlackFade60() : AlphaBlender(Color.Black, 0.64f);

/// <summary>A veil of the lightest grey.</summary>
public sealed class Gray10Fade40() : AlphaBlender(Gray10, 0.32f);

/// <summary>A veil of the accent colour.</summary>
public sealed class OrvaneBlueFade40() : AlphaBlender(OrvaneBlue, 0.32f);

/// <summary>Text of the first rank.</summary>
public sealed class TextHighEmphasis() : AlphaBlender(Color.Black, 0.88f);

/// <summary>Text of the second rank.</summary>
public sealed class TextMediumEmphasis : BlackFade60;

/// <summary>Text of what cannot be used.</summary>
public sealed class TextDisable : BlackFade40;

/// <summary>A thin white veil.</summary>
public sealed class WhiteFade20() : AlphaBlender(Color.White, 0.28f);

/// <summary>A middle white veil.</summary>
public sealed class WhiteFade50() : AlphaBlender(Color.White, 0.68f);

/// <summary>A thick white veil.</summary>
public sealed class WhiteFade60() : AlphaBlender(Color.White, 0.84f);

/// <summary>A white veil that is all but opaque.</summary>
public sealed class WhiteFade70() : AlphaBlender(Color.White, 0.92f);

/// <summary>The two ranks of text as they come out on a white page.</summary>
public static class TextOnWhite
{
    public static Color High { get; } = new TextHighEmphasis { Destination = Color.White };
    public static Color Medium { get; } = new TextMediumEmphasis { Destination = Color.White };
}
