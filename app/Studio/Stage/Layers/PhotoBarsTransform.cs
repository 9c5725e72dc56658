using static Kelvo.Main.View.Studio.Stage.StageParts;

namespace Kelvo.Main.View.Studio.Stage;

/// <summary>Four black bars that cover what lies outside the photo's frame. Each is scaled towards its own edge.</summary>
public sealed class PhotoBarsTransform : Element
{
    public PhotoBarsTransform()
    {
        X = Fill();
        Y = Fill();
        var width = OfStage(stage => stage.Photo.BlackBarWidthScale);
        var height = OfStage(stage => stage.Photo.BlackBarHeightScale);
        Build(Bar(width, pivot: 0), Bar(width, pivot: 1), Bar(height, pivot: 0), Bar(height, pivot: 1));
    }

    private static Element Bar(Binding scale, float pivot) => new()
    {
        Name = "Bar", X = Fill(pivot: pivot), Y = Fill(pivot: pivot), [LocalScaleProperty] = scale,
        Children = { new Image { Color = GrayBlack } },
    };
}
