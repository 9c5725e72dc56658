/*
 * Names the screens with explicit numbers that leave out 16 and 19, so adding or moving a member
 * does not change the number of another.
 */
namespace Kelvo.Main;

/// <summary>The screens, of which one is shown at a time.</summary>
public enum Mode
{
    Splash = 0,
    Welcome = 1,
    Accounts = 2,
    CharacterSelection = 3,
    CharacterTypeSelection = 4,
    ClothingEdition = 5,
    Home = 6,
    Licenses = 7,
    ModelConfiguration = 8,
    ModelPresetsSelection = 9,
    ModelSelection = 10,
    Quality = 11,
    Settings = 12,
    About = 13,
    StudioSelection = 14,
    Stage = 15,
    EyeColorSetCollectionConfiguration = 17,
    ColorPicker = 18,
    ShareVRMUpload = 20,
    Announcement = 21,
}
