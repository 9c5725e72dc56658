using System.Reflection;
using System.Runtime.CompilerServices;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using KelvoCore.Common.ScriptableObjects;

namespace Kelvo;

/// <summary>
/// The fonts, controllers, sprites and materials that all pages share. Each is read when it is first asked for, controllers
/// and sprites from the built-in file of their own name.
/// Nothing here ever changes: a view copies a material before it sets values.
/// </summary>
public sealed class Resources
{
    /// <summary>The last number of the program's file version.</summary>
    public string BuildNumber { get; init; } =
        typeof(Resources).Assembly.GetCustomAttribute<AssemblyFileVersionAttribute>()!.Version.Split('.')[^1];

    public Font BoldFont => Font.Bold;
    public Font IconsFont => Font.Load("Fonts/kelvo-icons.ttf");
    public Font RegularFont => Font.Regular;

    public AnimatorController ActionButtonRuntimeAnimatorController => LoadController();
    public AnimatorController DefaultButtonRuntimeAnimatorController => LoadController();
    public AnimatorController PrimaryButtonRuntimeAnimatorController => LoadController();
    public AnimatorController DangerButtonRuntimeAnimatorController => LoadController();
    public AnimatorController FactoryButtonRuntimeAnimatorController => LoadController();
    public AnimatorController LoadingIndicatorRuntimeAnimatorController => LoadController();
    public AnimatorController OverlayAnimatorController => LoadController();
    public AnimatorController ToastAnimatorController => LoadController();
    public AnimatorController VRMUploadingMessageAnimatorController => LoadController();
    public AnimatorController StudioActionButtonTutorialAnimatorController => LoadController();
    public AnimatorController KelvoCoreF00AnimatorController => LoadController();
    public AnimatorController KelvoCoreF00ThumbnailAnimatorController => LoadController();
    public AnimatorController KelvoCoreM00AnimatorController => LoadController();
    public AnimatorController KelvoCoreM00ThumbnailAnimatorController => LoadController();

    public Sprite Arc => Sprite.Arc;
    public Sprite? ButtonArrow => LoadSprite();
    public Sprite? ButtonFactory => LoadSprite();
    public Sprite? ButtonReload => LoadSprite();
    public Sprite? Circle => LoadSprite();
    public Sprite? StageStickBackground => LoadSprite();
    public Sprite? StageJump => LoadSprite();
    public Sprite? EmotionFacial => LoadSprite();
    public Sprite? MenuCamera => LoadSprite();
    public Sprite? MenuComment => LoadSprite();
    public Sprite? MenuLogOut => LoadSprite();
    public Sprite? MenuPose => LoadSprite();
    public Sprite? MenuReload => LoadSprite();
    public Sprite? MenuShare => LoadSprite();
    public Sprite? MenuModelChange => LoadSprite();
    public Sprite? MenuUsers => LoadSprite();
    public Sprite? PhotoFilterOpen => LoadSprite();
    public Sprite? PhotoPreviewClose => LoadSprite();
    public Sprite? PhotoShutter => LoadSprite();
    public Sprite? SliderModalCloserLeft => LoadSprite();
    public Sprite? SliderModalCloserRight => LoadSprite();
    public Sprite? CharacterTypeFemale => LoadSprite();
    public Sprite? CharacterTypeMale => LoadSprite();
    public Sprite? SpecialGift => LoadSprite();
    public Sprite? ModelEditorImage => LoadSprite();

    public ShaderLibrary KelvoCoreShaderLibrary => field ??= Kelvo.KelvoCoreShaderLibrary.Create();

    public RenderMaterial ColorPickerHueMaterial => field ??= new RenderMaterial("Kelvo/ColorPickerHue");
    public RenderMaterial ColorPickerSaturationValueMaterial => field ??= new RenderMaterial("Kelvo/ColorPickerSaturationValue");
    public RenderMaterial ShrinkMaterial => field ??= new RenderMaterial("Kelvo/Shrink");
    public RenderMaterial SplashScreenMaterial => field ??= new RenderMaterial("Kelvo/SplashScreen");

    /// <summary>Any picture of the interface, also those that no page binds, such as the tutorial's.</summary>
    public static Sprite? LoadSprite([CallerMemberName] string name = "") => Sprite.Load($"Sprites/{name}.png");

    private static AnimatorController LoadController([CallerMemberName] string name = "") => AnimatorController.Load(name);
}
