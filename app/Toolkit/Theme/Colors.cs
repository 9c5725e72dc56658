/*
 * Holds the shared colours as read-only values, most of them written as red, green and blue from 0
 * to 255 and converted to Color once, when the class is initialised. Markup uses them directly,
 * and the translucent blenders take some as their base, so a change to Gray10 or OrvaneBlue also
 * changes the veils made from it.
 */
namespace Kelvo.UI;

/// <summary>
/// The palette. Pages take it in with <c>using static</c>; <see cref="OrvaneBlue"/> marks what is chosen or comes next.
/// </summary>
public static class Colors
{
    public static readonly Color FieldGray = new Color32(240, 240, 240);
    public static readonly Color GrayBlack = Color.Black;
    public static readonly Color Gray10 = new Color32(245, 245, 245);
    public static readonly Color Gray20 = new Color32(235, 235, 235);
    public static readonly Color Gray30 = new Color32(214, 214, 214);
    public static readonly Color Gray40 = new Color32(173, 173, 173);
    public static readonly Color Gray50 = new Color32(133, 133, 133);
    public static readonly Color Gray60 = new Color32(92, 92, 92);
    /// <summary>
    /// Equal to Gray60 in value but a field of its own, so a change to one does not reach the
    /// other.
    /// </summary>
    public static readonly Color Gray64 = new Color32(92, 92, 92);
    public static readonly Color Gray70 = new Color32(47, 47, 47);
    public static readonly Color Gray80 = new Color32(51, 51, 51);
    public static readonly Color Gray90 = new Color32(31, 31, 31);
    public static readonly Color GrayWhite = Color.White;
    public static readonly Color Balanced = new Color32(177, 204, 41);
    public static readonly Color Blue00 = new Color32(233, 245, 254);
    public static readonly Color Blue10 = new Color32(196, 227, 253);
    public static readonly Color OrvaneBlue = new Color32(0, 150, 250);
    public static readonly Color TextPrimary = new Color32(61, 60, 56);
    public static readonly Color White = new Color32(255, 255, 255);
    public static readonly Color Assertive = new Color32(255, 43, 0);
    public static readonly Color Assertive2 = new Color32(251, 234, 231);
}
