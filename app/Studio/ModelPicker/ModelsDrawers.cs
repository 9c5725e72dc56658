/*
 * Puts the model picker into a drawer and leaves it to the subclass what a pick does. The base
 * constructor builds the picker and routes its event to OnModelSelected, which hands the model to
 * the stage as a replacement or as an addition. The drawer applies only the vertical part of the
 * safe area; the picker gets the whole rectangle and sees to the horizontal part itself.
 */
using Kelvo.Main.Studio.Model;
using Kelvo.Main.Studio.Stage;
using Kelvo.Studio.UI.Drawer.View;

namespace Kelvo.Main.View.Studio.Stage;

/// <summary>A drawer that holds the model picker within the safe area.</summary>
public abstract class ModelsDrawerTransform : DrawerTransform
{
    protected ModelsDrawerTransform()
    {
        Picker = new ModelsDrawerContentTransform
        {
            Name = "Picker",
            X = Fill(),
            Y = new FixedLayout
            {
                Anchor = 0, Pivot = 0,
                [FixedLayout.PositionProperty] = Bind(this, drawer => drawer.InnerSafeArea.Y),
                [FixedLayout.SizeProperty] = Bind(this, drawer => drawer.InnerSafeArea.Height),
            },
            [ModelsDrawerContentTransform.InnerSafeAreaProperty] = Bind(this, drawer => drawer.InnerSafeArea),
        };
        // The override is only called on a pick, not during construction, so it may rely on what
        // the subclass constructor sets up.
        Picker.OnSelectModel += OnModelSelected;
        // Added before the picker to lie behind it, and not confined to the safe area as the
        // picker is.
        Content.Children.Add(new Image());
        Content.Children.Add(Picker);
    }

    protected ModelsDrawerContentTransform Picker { get; }

    protected StageViewModel Stage => ContextAs<MainViewModel>().Studio.Stage;

    protected abstract void OnModelSelected(ModelModel model);
}

/// <summary>The drawer whose pick becomes the player's own model.</summary>
public sealed class ReplaceModelsDrawerTransform : ModelsDrawerTransform
{
    protected override void OnModelSelected(ModelModel model) => Stage.ReplaceModel(model);
}

/// <summary>The drawer whose pick is placed beside the player. On a full stage it says so instead.</summary>
public sealed class PlaceModelsDrawerTransform : ModelsDrawerTransform
{
    public PlaceModelsDrawerTransform()
    {
        // The picker and the notice follow two separate flags of the stage, so a change to one of
        // them has to consider the other.
        Picker[IsActiveProperty] = Bind<MainViewModel>(main => main.Studio.Stage.CanPlacement);
        var text = Bind<MainViewModel>(main => main.Messages.Main.View.Studio.Stage.PlaceModelsDrawerTransform.IsMaxSinglePlayer);
        Content.Children.Add(new Element
        {
            Name = "Limit", X = Fill(7, -7), Y = Fill(),
            [IsActiveProperty] = Bind<MainViewModel>(main => main.Studio.Stage.IsMaxSinglePlayer),
            Children = { new Label(text, 4, Gray60, Fonts.Bold) { Alignment = Alignment.MiddleCenter } },
        });
    }

    protected override void OnModelSelected(ModelModel model) => Stage.PlaceModel(model);
}
