namespace KelvoCore.Protobuf.Specifics;

// Several messages have fields in common. Naming those fields here lets one piece of code read and write them for all.

/// <summary>A message with an id and the origin of an element of a preset.</summary>
public interface IElementMessage
{
    string Id { get; set; }
    OptionalTransferElementInfo TransferElementInfo { get; set; }
}

/// <summary>The message of an element that was made from a catalogue asset.</summary>
public interface IAssetElementMessage : IElementMessage
{
    OptionalSharedElementInfo SharedElementInfo { get; set; }
}

/// <summary>The settings of a hair group, apart from its shape.</summary>
public interface IHairGroupParameterMessage
{
    string MaterialId { get; set; }
    HairGroupTextureParameterSet TextureParameterSet { get; set; }
    GuideParameterSet GuideParameterSet { get; set; }
}

/// <summary>A strand's overrides of its group's settings, apart from its shape.</summary>
public interface IHairStrandParameterMessage
{
    string MaterialId { get; set; }
    HairTextureParameterSet TextureParameterSet { get; set; }
}

/// <summary>The shape values of a hair group.</summary>
public interface IHairGroupShapeMessage
{
    float WidthScale { get; set; }
    float ThicknessScale { get; set; }
    float TwistAmplitude { get; set; }
    float TwistDistortion { get; set; }
    int DivisionCount { get; set; }
    HairCrossSection CrossSection { get; set; }
    string HairWidthCurveId { get; set; }
}

/// <summary>A strand's overrides of its group's shape values.</summary>
public interface IHairStrandShapeMessage
{
    float? WidthScale { get; set; }
    float? ThicknessScale { get; set; }
    float? TwistAmplitude { get; set; }
    float? TwistDistortion { get; set; }
    int? DivisionCount { get; set; }
    OptionalHairCrossSection CrossSection { get; set; }
    string? HairWidthCurveId { get; set; }
}

public partial class Material : IAssetElementMessage;
public partial class Texture : IAssetElementMessage;
public partial class Part : IAssetElementMessage;
public partial class PartGroup : IAssetElementMessage;

public partial class Image : IElementMessage;
public partial class BrushHairGroup : IElementMessage;
public partial class BrushHairGrouplet : IElementMessage;
public partial class BrushHair : IElementMessage;
public partial class ProceduralHairGroup : IElementMessage;
public partial class ProceduralHair : IElementMessage;

public partial class BrushHairGroupParameterSet : IHairGroupParameterMessage;
public partial class ProceduralHairGroupParameterSet : IHairGroupParameterMessage;

public partial class BrushHairParameterSet : IHairStrandParameterMessage;
public partial class ProceduralHairParameterSet : IHairStrandParameterMessage;

public partial class BrushHairGroupHairParameterSet : IHairGroupShapeMessage;
public partial class ProceduralHairGroupHairParameterSet : IHairGroupShapeMessage;

public partial class BrushHairHairParameterSet : IHairStrandShapeMessage;
public partial class ProceduralHairHairParameterSet : IHairStrandShapeMessage;
