namespace Kelvo.Main.View;

/// <summary>The root view: it holds every screen and overlay, and the character behind them.</summary>
public sealed class MainTransform : Page<MainViewModel>
{
    public MainTransform() => Build(
        new DimensionChangeEventEmitterNode { OnDimensionChange = { rect => Model.SetScreenHeight(rect.Size.Y) } },
        new CurrentModelTransform { [IsActiveProperty] = Bind(main => main.IsCurrentModelActive) },
        new Element { Name = "VrmCreator", Children = { new VrmCreatorNode() } },
        new Sheets.DeviceSheetsTransform { [BindingContextProperty] = Bind(main => main.DeviceSheets) });
}
