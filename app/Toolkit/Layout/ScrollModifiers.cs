namespace Kelvo.UI.View;

/// <summary>How far the content of a pager may leave its bounds.</summary>
public abstract class Movement(ScrollMovement kind) : Modifier<UI.StickyScrollRect>
{
    protected override void ApplyTo(UI.StickyScrollRect pager) => pager.Movement = kind;
}

/// <summary>The content may be moved anywhere.</summary>
public sealed class Unrestricted() : Movement(ScrollMovement.Unrestricted);

/// <summary>The content stays within its bounds.</summary>
public sealed class Clamped() : Movement(ScrollMovement.Clamped);

/// <summary>The content may pass its bounds, and springs back.</summary>
public sealed class Elastic() : Movement(ScrollMovement.Elastic)
{
    public static readonly BindableProperty<float> ElasticityProperty = Declare(nameof(Elasticity), 0.1f);

    /// <summary>About how many seconds it takes to spring back, and to glide to a page.</summary>
    public float Elasticity { get => GetValue(ElasticityProperty); set => SetValue(ElasticityProperty, value); }

    protected override void ApplyTo(UI.StickyScrollRect pager)
    {
        base.ApplyTo(pager);
        pager.Elasticity = Elasticity;
    }
}

/// <summary>Lets a swipe keep its speed; a pager without one goes by where it is let go.</summary>
public sealed class Inertia : Modifier<UI.StickyScrollRect>
{
    public static readonly BindableProperty<float> DecelerationRateProperty = Declare(nameof(DecelerationRate), 0.135f);

    /// <summary>The share of the speed that is left after one second.</summary>
    public float DecelerationRate { get => GetValue(DecelerationRateProperty); set => SetValue(DecelerationRateProperty, value); }

    protected override void ApplyTo(UI.StickyScrollRect pager) => pager.DecelerationRate = DecelerationRate;
}
