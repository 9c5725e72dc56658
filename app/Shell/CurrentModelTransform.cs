namespace Kelvo.Main.View;

/// <summary>Shows the character that is being edited.</summary>
public sealed class CurrentModelTransform : Element
{
    public bool IsUpdatingModel => throw new NotImplementedException();

    public void AnimatorTrigger(string triggerName) => throw new NotImplementedException();
}
