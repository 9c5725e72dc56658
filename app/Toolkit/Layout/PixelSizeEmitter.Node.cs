namespace Kelvo.View;

/// <summary>Puts a <see cref="PixelSizeEmitter"/> on an element.</summary>
public sealed class PixelSizeEmitterNode : ComponentNode<PixelSizeEmitter>
{
    public Signal<Vector2> OnSizeChange { get; } = new();

    protected override void Initialize()
    {
        base.Initialize();
        Body!.OnSizeChange = OnSizeChange;
    }
}
