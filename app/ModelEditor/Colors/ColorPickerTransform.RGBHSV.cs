/*
 * Converts colours between RGB, HSV and hexadecimal text for the picker, which holds one such
 * value as its state and replaces it whole. The Replace methods change one HSV component and
 * compute RGB anew through FromHSV. Colours from the item and typed texts go through the FromRGB
 * that takes the previous state, which fills in what the new colour cannot tell.
 */
using System.Globalization;

namespace Kelvo.Main.View;

public sealed partial class ColorPickerTransform
{
    /// <summary>
    /// An opaque colour held twice over, so that a grey remembers its hue and black its saturation too, while a colour that
    /// comes from outside passes through unchanged. All six numbers run from 0 to 1.
    /// </summary>
    public readonly record struct RGBHSV(float R, float G, float B, float H, float S, float V)
    {
        public static RGBHSV FromRGB(Color color)
        {
            var (r, g, b, _) = color;
            // The largest channel decides where on the hue circle, counted in sixths, the offset
            // starts. For (0.2, 0.4, 0.8) blue wins: the spread is 0.6, the hue (4 - 0.2 / 0.6) /
            // 6 = 0.611, the saturation 0.75 and the value 0.8.
            var (value, sixths, first, second) = b > g && b > r ? (b, 4, r, g) : g > r ? (g, 2, b, r) : (r, 0, g, b);
            var spread = value - MathF.Min(first, second);
            // Greys and black leave here, before the divisions by spread and value.
            if (value == 0 || spread == 0)
                return new(r, g, b, 0, 0, value);

            var hue = (sixths + (first - second) / spread) / 6;
            // Reds that lean to blue come out negative and are wrapped: (1, 0, 0.5) gives -0.083,
            // hence 0.917.
            return new(r, g, b, hue < 0 ? hue + 1 : hue, spread / value, value);
        }

        public static RGBHSV FromRGB(RGBHSV previous, Color color)
        {
            var next = FromRGB(color);
            return next with { H = next.S < ColorEpsilon ? previous.H : next.H, S = next.V < ColorEpsilon ? previous.S : next.S };
        }

        public static RGBHSV FromHSV(float h, float s, float v)
        {
            var sector = MathF.Floor(6 * h);
            var share = 6 * h - sector;
            var low = v * (1 - s);
            var falling = v * (1 - s * share);
            var rising = v * (1 - s * (1 - share));
            // Hue 1 falls into sector 6 and gives the same red as hue 0, yet H is kept as 1, so
            // the grip can rest at the top of the bar.
            var (r, g, b) = sector switch
            {
                _ when s == 0 => (v, v, v),
                0 or 6 => (v, rising, low),
                1 => (falling, v, low),
                2 => (low, v, rising),
                3 => (low, falling, v),
                4 => (rising, low, v),
                5 or -1 => (v, low, falling),
                _ => (0, 0, 0),
            };
            return new(r, g, b, h, s, v);
        }

        public static RGBHSV ReplaceH(RGBHSV previous, float h) => FromHSV(h, previous.S, previous.V);

        public static RGBHSV ReplaceS(RGBHSV previous, float s) => FromHSV(previous.H, s, previous.V);

        public static RGBHSV ReplaceV(RGBHSV previous, float v) => FromHSV(previous.H, previous.S, v);

        /// <summary>Reads six characters that make a hexadecimal number; null for anything else.</summary>
        public static Color? ParseColorHexCode(string? text) =>
            text is { Length: 6 } && uint.TryParse(text, NumberStyles.HexNumber, CultureInfo.InvariantCulture, out var code)
                ? new Color((code >> 16 & 255) / 255f, (code >> 8 & 255) / 255f, (code & 255) / 255f)
                : null;

        public static RGBHSV? FromColorHexCode(string? text) => ParseColorHexCode(text) is { } color ? FromRGB(color) : null;

        public static RGBHSV? FromColorHexCode(RGBHSV previous, string? text) =>
            ParseColorHexCode(text) is { } color ? FromRGB(previous, color) : null;

        public Color GetColor() => new(R, G, B);

        public Color GetHueVividColor() => FromHSV(H, 1, 1).GetColor();

        public string GetColorHexCode() => $"{Byte(R) << 16 | Byte(G) << 8 | Byte(B):X6}";

        /// <summary>
        /// Rounds, since a byte that was divided by 255 may come back slightly too small, and
        /// cutting it off would change the digits.
        /// </summary>
        private static uint Byte(float channel) => (uint)MathF.Round(channel * 255, MidpointRounding.ToEven);
    }
}
