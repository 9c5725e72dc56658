using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.UI;

/// <summary>A control that shows one of several texts, and lists them all over the rest of its canvas when clicked.</summary>
public class DropdownControl : Control, IClickHandler
{
    private int wanted;
    private UIRect? popup;

    /// <summary>Raised whenever <see cref="Value"/> changes, by the user or by code.</summary>
    public Signal<int> Changed { get; } = new();

    [Setting] public string[] Options { get; set => SetShown(ref field, value); } = [];

    /// <summary>The index of the chosen option; one out of range counts as the nearest.</summary>
    [Setting]
    public int Value
    {
        get => Math.Clamp(wanted, 0, Math.Max(Options.Length - 1, 0));
        set
        {
            var former = Value;
            SetSilently(value);
            if (Value != former)
                Changed.Invoke(Value);
        }
    }

    /// <summary>Shows the chosen option.</summary>
    [Setting] public TextGraphic? Caption { get => field.OrNull(); set => SetShown(ref field, value); }

    /// <summary>An inactive button with a text. The list is a copy of it for each option, each as large as the control.</summary>
    [Setting] public ButtonControl? ItemTemplate { get => field.OrNull(); set; }

    public bool IsOpen => popup.Exists();

    /// <summary>Chooses without raising <see cref="Changed"/>.</summary>
    public void SetSilently(int value) => SetShown(ref wanted, value);

    public virtual void OnPointerClick(PointerEvent pointer) => Activate();

    public override void Activate()
    {
        if (IsOpen)
            Close();
        else if (IsUsable && ItemTemplate is { } template && Owner.GetComponentInParents<UICanvas>() is { } canvas)
            Open(template, canvas.Rect);
    }

    public override void Update()
    {
        base.Update();
        if (IsOpen && UIInput.TakeBack())
            Close();
    }

    protected internal override bool OnKey(KeyChanged key)
    {
        if (key.Key is not (Key.Up or Key.Down))
            return base.OnKey(key);

        Value += key.Key == Key.Down ? 1 : -1;
        return true;
    }

    protected override void Show()
    {
        base.Show();
        Caption?.Text = Options.ElementAtOrDefault(Value) ?? "";
    }

    protected override void OnDisabled()
    {
        Close();
        base.OnDisabled();
    }

    private void Open(ButtonControl template, UIRect canvas)
    {
        // It covers the canvas, so that a click beside the list closes it and does nothing else.
        popup = UIRect.Create("Dropdown list", canvas).Fill();
        popup.Owner.AddComponent(new ImageGraphic { Color = Color.Clear });
        popup.Owner.AddComponent(new ButtonControl { IsTabStop = false }).Clicked.AddListener(Close);

        var area = Rect.AreaIn(canvas);
        var corner = area.Min - canvas.Area.Min;
        var height = area.Height * Options.Length;
        var top = corner.Y >= height ? corner.Y : corner.Y + area.Height + height;
        foreach (var (index, option) in Options.Index())
        {
            var item = template.Owner.Clone(popup.Owner);
            item.Name = option;
            item.IsActive = true;
            item.GetComponentInTree<TextGraphic>()?.Text = option;
            var button = item.GetComponent<ButtonControl>()!;
            button.Rect.Fix(Axis.X, area.Width, anchor: 0, corner.X, pivot: 0)
                .Fix(Axis.Y, area.Height, anchor: 0, top - index * area.Height, pivot: 1);
            button.Clicked.AddListener(() =>
            {
                Close();
                Value = index;
            });
        }
    }

    private void Close()
    {
        popup.OrNull()?.Owner.Destroy();
        popup = null;
    }
}
