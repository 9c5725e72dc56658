using Kelvo.Engine.Animation;

namespace Kelvo.Main;

/// <summary>The banner that shows while a model is uploaded for a stage.</summary>
public sealed class VRMUploadingMessageViewModel(Resources resources) : ViewModel(resources)
{
    public Animator? Animator { get => field.OrNull(); set => Set(ref field, value); }

    public void Show()
    {
        Animator?.Play("Idle");
        Animator?.SetBool("IsActive", true);
    }

    public void Hide() => Animator?.SetBool("IsActive", false);
}
