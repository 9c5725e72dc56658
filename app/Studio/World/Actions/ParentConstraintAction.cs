using System.ComponentModel.DataAnnotations;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.World.WorldActions;

/// <summary>Lets a bone of whoever uses the spot carry a thing, for the whole room to see.</summary>
public sealed class ParentConstraintAction : Component, IRpcAction, IUpdate
{
    private Animator? holder;

    /// <summary>It lies on the thing, and begins with the weight 0.</summary>
    [Setting, Required]
    public ParentConstraint? Constraint { get => field.OrNull(); set; }

    [Setting]
    public HumanBone DestBone { get; set; }

    public void ReceiveExcute(SceneObject sender)
    {
        holder = sender.GetComponent<Animator>();
        Constraint?.Source = holder?.GetBone(DestBone)?.Transform;
        Constraint?.Weight = 1;
    }

    public void ReceiveCancel(SceneObject sender)
    {
        holder = null;
        Constraint?.Weight = 0;
    }

    // Whoever joins late hears of the use while the holder is still a placeholder, whose bones then go.
    void IUpdate.Update()
    {
        if (holder.Exists() && Constraint is { Source: null })
            Constraint.Source = holder.GetBone(DestBone)?.Transform;
    }
}
