/*
 * Names the icon font's characters, whose codes lie in Unicode's private use area, where the
 * standard assigns no character. A constant therefore shows its picture only together with that
 * font, a pairing that the Icon element makes by passing Fonts.Icons to its base class. Each code
 * has to match the place of its glyph in the font, so the two must be changed together.
 */
namespace Kelvo.UI;

/// <summary>The characters of <see cref="Resources.IconsFont"/>: an icon is a text of one of them.</summary>
public static class Icons
{
    /// <summary>
    /// As constants, these are copied into the assemblies that use them; after a change of value
    /// those must be compiled again.
    /// </summary>
    public const string Logo = "\uE000";
    public const string Add = "\uE001";
    public const string Check = "\uE002";
    public const string Options = "\uE003";
    public const string Reload = "\uE004";
    public const string Share = "\uE005";
    public const string Trash = "\uE006";
    public const string Announcement = "\uE007";
    public const string Duplicate = "\uE008";
    public const string ImageReplace = "\uE009";
    public const string Camera = "\uE00A";
    public const string Emoji = "\uE00B";
    public const string Fashion = "\uE00C";
    public const string Users = "\uE00D";
    public const string Upload = "\uE00E";
    public const string AR = "\uE00F";
    /// <summary>
    /// The codes count in hexadecimal, so E010 comes straight after E00F.
    /// </summary>
    public const string Save = "\uE010";
    public const string DeviceOrientation = "\uE011";
    public const string Closer = "\uE012";
    public const string Video = "\uE013";
    public const string Body = "\uE014";
    public const string FaceEdit = "\uE015";
    public const string HairEdit = "\uE016";
    public const string BodyEdit = "\uE017";
    public const string FrameSize = "\uE018";
    public const string Fov = "\uE019";
    public const string Temperature = "\uE01A";
    public const string Hue = "\uE01B";
    public const string ChromaticAberration = "\uE01C";
    public const string Vignette = "\uE01D";
    public const string Glow = "\uE01E";
    public const string Saturation = "\uE01F";
    public const string Contrast = "\uE020";
    public const string Sun = "\uE021";
    public const string Shutter = "\uE022";
    public const string Grain = "\uE023";
    public const string Frame = "\uE024";
    public const string ARPhone = "\uE025";
    public const string ARArrows = "\uE026";
    public const string ARPlane = "\uE027";
    public const string Clear = "\uE028";
    /// <summary>
    /// The run of codes skips E029: Clear is E028 and this is E02A. Closing the gap would shift
    /// every later name to another glyph.
    /// </summary>
    public const string MobileLogo = "\uE02A";
    public const string LogoWireframe = "\uE02B";
    public const string Stars = "\uE02C";
    public const string Move = "\uE02D";
    public const string Pencil = "\uE02E";
    public const string Download = "\uE02F";
    public const string Back = "\uE030";
    public const string Close = "\uE031";
    public const string Pose = "\uE032";
    public const string Heart = "\uE033";
    public const string KelvoHub = "\uE034";
}
