namespace Kelvo.Main.Studio.Stage;

/// <summary>What the stage screen is being used for. All but the first are photo modes.</summary>
public enum Mode
{
    Normal,
    PhotoNormal,
    PhotoFilterCustomization,
    PhotoPreview,
    PhotoUploadKelvoHub,
}
