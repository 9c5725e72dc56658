using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Vrm;
using static Kelvo.Engine.Vrm.BlendShapePreset;

namespace KelvoCore.ModelIR.Builder.Scene;

/// <summary>One expression of our faces: its names in clips and in VRM files, and the blend shapes that make it.</summary>
/// <param name="Shapes">Each begins with the name of its object.</param>
public sealed record FaceExpression(string Name, string VrmName, BlendShapePreset Preset, params string[] Shapes)
{
    // The male face uses the same names.
    private const string Face = "Face.M_F00_000_00_Fcl_";
    private const string ComedyEyes = "EyeExtra.M_F00_000_00_EyeExtra_On";
    private const string OtherComedyEyes = "EyeExtra_01.M_F00_000_00_EyeExtra_On";

    /// <summary>All, in the order in which VRM files have them.</summary>
    public static IReadOnlyList<FaceExpression> All { get; } =
    [
        new("a", "A", A, Face + "MTH_A"),
        new("i", "I", I, Face + "MTH_I"),
        new("u", "U", U, Face + "MTH_U"),
        new("e", "E", E, Face + "MTH_E"),
        new("o", "O", O, Face + "MTH_O"),
        new("blink", "Blink", Blink, Face + "EYE_Close"),
        new("blinkLeft", "Blink_L", BlinkL, Face + "EYE_Close_L"),
        new("blinkRight", "Blink_R", BlinkR, Face + "EYE_Close_R"),
        new("angry", "Angry", Angry, Face + "ALL_Angry"),
        new("fun", "Fun", Fun, Face + "ALL_Fun"),
        new("joy", "Joy", Joy, Face + "ALL_Joy") { Suppresses = Expression.Blinks },
        new("sorrow", "Sorrow", Sorrow, Face + "ALL_Sorrow"),
        new("surprised", "Surprised", Unknown, Face + "ALL_Surprised"),
        new("extra", "Extra", Unknown, Face + "EYE_Extra", ComedyEyes) { Suppresses = Expression.Blinks },
    ];

    public string[] Suppresses { get; init; } = [];

    /// <summary>The place of one of the shapes in a mesh, or -1. That of the comedy eyes goes by either of two names.</summary>
    public static int IndexOf(string shape, GpuMesh mesh)
    {
        var index = mesh.IndexOfBlendShape(shape);
        return index < 0 && shape == ComedyEyes ? mesh.IndexOfBlendShape(OtherComedyEyes) : index;
    }
}
