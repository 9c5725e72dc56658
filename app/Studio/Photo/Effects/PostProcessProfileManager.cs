using Kelvo.Engine.PostProcessing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.PostProcessing;

/// <summary>
/// The look of one stage camera: the stage's own profile, and over it, in the photo modes, the filter and the user's
/// parameters. The working profile holds the filter's own settings, so what the user changes in them stays with the filter.
/// </summary>
public sealed class PostProcessProfileManager : Component
{
    /// <summary>Above the stage's profile, and below the volume of the <see cref="FocusController"/>.</summary>
    public const float WorkingPriority = -0.5f;

    private const float DefaultPriority = -1;

    /// <summary>The applied filter. Writing it does not rebuild the working profile.</summary>
    public PostProcessProfile? baseProfile;

    private PostProcessVolume? defaultVolume;
    private ICustomParameter[] parameters = [];

    /// <summary>The stage's own look, which always holds.</summary>
    [Setting]
    public PostProcessProfile? DefaultProfile { get; set; }

    /// <summary>The working volume. Its profile is the manager's to replace and destroy.</summary>
    [Setting]
    public required PostProcessVolume Volume { get; set; }

    /// <summary>The photo's width over its height; 0 until it is set.</summary>
    public float Aspect
    {
        get;
        set
        {
            field = value;
            ApplyAspect();
        }
    }

    public void Enable() => Volume.Enabled = true;

    public void Disable() => Volume.Enabled = false;

    public void ApplyProfile(PostProcessProfile? profile)
    {
        Volume.Profile.DestroyNow();
        baseProfile = profile;
        ApplyProfileSettings();
    }

    public void UnapplyProfile() => ApplyProfile(null);

    /// <summary>Applies a filter until the result is called, which brings back all that was there but the aspect.</summary>
    public Action PushProfile(PostProcessProfile profile)
    {
        var formerBase = baseProfile;
        var formerWorking = Volume.Profile;
        baseProfile = profile;
        ApplyProfileSettings();
        var pushed = Volume.Profile;
        return () =>
        {
            pushed.DestroyNow();
            Volume.Profile = formerWorking;
            baseProfile = formerBase;
        };
    }

    /// <exception cref="InvalidOperationException">There is no such parameter, or the manager was never enabled.</exception>
    public T GetParameter<T>() where T : ICustomParameter =>
        parameters.OfType<T>().FirstOrDefault() ?? throw new InvalidOperationException($"{this} has no {typeof(T).Name}.");

    public void ApplyProfileSettings()
    {
        Volume.Profile = new PostProcessProfile(baseProfile?.Effects ?? []);
        ApplyAspect();
    }

    public void ApplyAspect()
    {
        Volume.PhotoAspect = Aspect;
        Volume.Profile.GetOrAdd<Frame>().aspect.Override(Aspect);
        Volume.Profile.GetOrAdd<VHS>().aspect.Override(Aspect);
    }

    protected override void OnEnabled()
    {
        defaultVolume = PostProcessVolume.Create(Owner, DefaultPriority, DefaultProfile);
        parameters =
        [
            new BloomParameter(Volume), new ChromaticAberrationParameter(Volume), new ColorTemperatureParameter(Volume),
            new ContrastParameter(Volume), new DepthOfFieldParameter(Volume), new FrameParameter(Volume),
            new GrainParameter(Volume), new HueParameter(Volume), new LightParameter(Volume), new SaturationParameter(Volume),
            new VignetteParameter(Volume),
        ];
    }

    protected override void OnDisabled()
    {
        defaultVolume?.Enabled = false;
        defaultVolume?.Owner.Destroy();
    }
}
