using Kelvo.Engine.Hosting;

namespace KelvoSDK.Samples;

/// <summary>Builds the samples' screens. Each method adds one element to the rectangle that it is called on.</summary>
public static partial class Ui
{
    public static readonly Color Backdrop = new Color32(226, 234, 242), Danger = new Color32(200, 40, 50);
    private static readonly Color Accent = new Color32(0, 130, 225), Pale = new Color32(238, 242, 247);
    private static readonly Color Steel = new Color32(205, 215, 227);

    private static Sprite Rounded => field = field is { IsAlive: true, Texture: not null } ? field : DrawRounded();

    public static UIRect Canvas(string name) => UICanvas.Create(name).Owner.AddComponent<WindowFit>().Rect;

    public static UIRect Child(this UIRect parent, string name, params SceneComponent[] components)
    {
        var rect = UIRect.Create(name, parent);
        foreach (var component in components)
            rect.Owner.AddComponent(component);

        return rect;
    }

    /// <summary>Switches the whole object that the component is on.</summary>
    public static T Show<T>(this T component, bool isShown) where T : SceneComponent
    {
        component.Owner.IsActive = isShown;
        return component;
    }

    /// <summary>A hidden rectangle as large as its parent.</summary>
    public static UIRect Layer(this UIRect parent, string name) => UIRect.Create(name, parent, active: false).Fill();

    /// <summary>A hidden layer that darkens what lies below, and keeps clicks from it.</summary>
    public static UIRect Shade(this UIRect parent, string name) =>
        parent.Layer(name).Owner.AddComponent(new ImageGraphic { Color = new(0, 0, 0, 0.4f) }).Rect;

    /// <summary>Makes a layer hide all that lies below it but the window's header.</summary>
    public static UIRect Cover(this UIRect layer) =>
        layer.Span(Axis.Y, 0, -64).Owner.AddComponent(new ImageGraphic { Color = Backdrop }).Rect;

    /// <summary>A hidden white column in the middle of its parent, as tall as what it holds.</summary>
    public static UIRect Card(this UIRect parent, string name, float width) => parent
        .Child(name, Box(Color.White), Stack(isVertical: true, Padding.All(20)), FitHeight()).Fix(Axis.X, width).Show(false);

    public static UIRect Row(this UIRect parent) => parent.Child("Row", Stack(isVertical: false));

    public static UIRect Column(this UIRect parent, float spacing = 4)
    {
        var stack = Stack(isVertical: true);
        stack.Spacing = spacing;
        return parent.Child("Column", stack, new LayoutOverride { PreferredWidth = 0 });
    }

    /// <summary>Keeps a member of a row at one width.</summary>
    public static UIRect Width(this UIRect member, float width) => member.Owner.AddComponent(
        new LayoutOverride { MinWidth = width, PreferredWidth = width, FlexibleWidth = 0, LayoutPriority = 2 }).Rect;

    public static TextGraphic Label(this UIRect parent, string text = "", int size = 17, Color? color = null)
    {
        var label = new TextGraphic { Text = text, FontSize = size, Alignment = Alignment.MiddleLeft, Truncates = false };
        label.Color = color ?? label.Color;
        parent.Child("Label", label);
        return label;
    }

    public static TextGraphic Heading(this UIRect parent, string text = "")
    {
        var label = parent.Label(text, size: 22);
        label.Font = Font.Bold;
        return label;
    }

    /// <summary>The text of a red box at the top of the window; the box is hidden.</summary>
    public static TextGraphic Banner(this UIRect canvas) => canvas
        .Child("Banner", Box(Danger), Stack(isVertical: true, new Padding(16, 16, 9, 9)), FitHeight())
        .Span(Axis.X, 154, -354).Fix(Axis.Y, 0, anchor: 1, position: -10, pivot: 1).Show(false).Label(color: Color.White);

    /// <summary>A square for a picture, grey until it has one.</summary>
    public static TextureGraphic Picture(this UIRect parent, float side)
    {
        var picture = new TextureGraphic { Color = Pale };
        parent.Child("Picture", picture, new LayoutOverride { MinWidth = side, MinHeight = side });
        return picture;
    }

    /// <summary>Takes the picture away and leaves the grey square.</summary>
    public static void Clear(this TextureGraphic picture)
    {
        picture.Texture = null;
        picture.Color = Pale;
    }

    /// <summary>A picture that can be clicked, to be copied for each item of a list.</summary>
    public static SceneObject TileTemplate(this UIRect parent)
    {
        var picture = parent.Layer("Templates").Picture(0);
        picture.Owner.Name = "Thumbnail";
        return picture.Owner.AddComponent(new ButtonControl { TargetGraphic = picture }).Owner;
    }

    /// <summary>Returns the column that scrolls; the view is its parent's parent.</summary>
    public static UIRect ScrollColumn(this UIRect parent, float height)
    {
        var scroll = new ScrollView { Horizontal = false, Movement = ScrollMovement.Clamped };
        var view = parent.Child("Scroll", scroll, new ImageGraphic(), new LayoutOverride { MinHeight = height });
        scroll.Viewport = view.Child("Viewport", new RectClip()).Fill();
        return scroll.Content = scroll.Viewport.Child("Content", Stack(isVertical: true), FitHeight())
            .Span(Axis.X).Fix(Axis.Y, 0, anchor: 1, pivot: 1);
    }

    /// <summary>A hidden text that stands in an empty list.</summary>
    public static TextGraphic EmptyNote(this UIRect column)
    {
        var note = column.Label("There is nothing here yet.").Show(false);
        note.Alignment = Alignment.MiddleCenter;
        note.Owner.AddComponent(new LayoutOverride { MinHeight = 120 });
        return note;
    }

    /// <summary>Five tiles fill a line of a card that is 760 wide.</summary>
    public static UIRect Grid(this UIRect parent) =>
        parent.Child("Grid", new GridLayout { CellSize = new(135), Spacing = new(11) });

    private static ContentFitter FitHeight() => new() { Vertical = ContentFit.Preferred };

    private static ImageGraphic Box(Color color) => new() { Sprite = Rounded, Mode = ImageMode.Sliced, Color = color };

    private static StackLayout Stack(bool isVertical, Padding padding = default) => new()
    {
        IsVertical = isVertical, Padding = padding, Spacing = 12, ExpandsWidth = isVertical, ExpandsHeight = false,
        ChildAlignment = Alignment.MiddleLeft,
    };

    private static Sprite DrawRounded()
    {
        const int radius = 12, side = 2 * radius + 2;
        var picture = new Picture(side, side);
        for (var y = 0; y < side; y++)
        {
            for (var x = 0; x < side; x++)
            {
                var point = new Vector2(x + 0.5f, y + 0.5f);
                var distance = Vector2.Distance(point, Vector2.Clamp(point, new(radius), new(side - radius)));
                picture[x, y] = (Color32)new Color(1, 1, 1, MathUtil.Clamp01(radius + 0.5f - distance));
            }
        }

        return new Sprite(new Texture2D(picture) { Wrap = TextureWrap.Clamp }, pixelsPerUnit: 2) { Border = Padding.All(radius) };
    }

    /// <summary>Scales a canvas so that it always has room for 960 by 720 units.</summary>
    private sealed class WindowFit : UIComponent, IUpdate
    {
        public void Update() =>
            Owner.GetComponent<UICanvas>()!.ScaleFactor = MathF.Min(Screen.Width / 960f, Screen.Height / 720f);

        protected override void OnCreated() => Update();
    }
}
