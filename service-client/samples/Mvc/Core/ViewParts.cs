namespace KelvoSDK.Examples.Core;

/// <summary>Every view is a component on the rectangle that it shows and hides.</summary>
public abstract class Component : SceneComponent
{
    /// <summary>This is for the parts of templates, which the engine copies.</summary>
    protected Component()
    {
    }

    protected Component(SceneComponent element) => element.Owner.AddComponent(this);

    public bool Active { get => Owner.IsActive; set => Owner.IsActive = value; }

    public void DeleteAllChildren() => ComponentUtil.DeleteAllChildren(Owner);

    public T AddChild<T>(SceneObject go) where T : class => ComponentUtil.InstantiateTo<T>(Owner, go);
}

/// <summary>This layer lies behind a modal panel.</summary>
public sealed class ModalOverlay(UIRect canvas) : Component(canvas.Shade("Overlay"));

/// <summary>A message is the first text on or below its object.</summary>
public sealed class Message(SceneComponent element) : Component(element)
{
    private readonly TextGraphic label = element.Owner.GetComponentInTree<TextGraphic>(includeInactive: true)!;

    public string Text { get => label.Text; set => label.Text = value; }

    public Message Translate(string key)
    {
        Text = Translator.Lang.Get(key);
        return this;
    }

    /// <summary>Shows the key's text, a colon and the value.</summary>
    public void Translate(string key, object? value) => Text = $"{Translator.Lang.Get(key)}：{value}";
}

public sealed class Button(ButtonControl button) : Component(button)
{
    public Message Message { get; } = new(button.Caption());

    public bool Enable { get => button.Interactable; set => button.Interactable = value; }

    public Button Translate(string key)
    {
        Message.Translate(key);
        return this;
    }
}

/// <summary>This is a row of the two answers to a question.</summary>
public sealed class ButtonGroup(UIRect row, Action onAccept, Action onCancel) : Component(row)
{
    public readonly Button cancelButton = new(row.PlainButton("", onCancel));
    public readonly Button acceptButton = new(row.Button("", onAccept));
}

public sealed class ToggleBox : Component
{
    private readonly ToggleControl toggle;

    public ToggleBox(ToggleControl toggle, Action<ToggleControl> onChanged) : base(toggle)
    {
        this.toggle = toggle;
        Message = new Message(toggle.Caption());
        toggle.Changed.AddListener(_ => onChanged(toggle));
    }

    public Message Message { get; }

    public bool Checked { get => toggle.IsOn; set => toggle.SetSilently(value); }
}

public sealed class ProgressBar(SliderControl slider) : Component(slider)
{
    public float Value { get => slider.Value; set => slider.Value = value; }
}

/// <summary>Shows one of two looks.</summary>
public sealed class ToggleImage((UIRect Active, UIRect NonActive) looks) : Component(looks.Active.ParentRect!)
{
    public bool ToggleActive
    {
        set
        {
            looks.Active.Show(value);
            looks.NonActive.Show(!value);
        }
    }
}

/// <summary>This is a row of tab headers. The index after the last switches them all off.</summary>
public sealed class Tab(UIRect row, string[] names, Action<int> onChosen) : Component(row)
{
    private readonly ToggleImage[] items =
        [.. names.Select((name, index) => new ToggleImage(row.TabHeader(name, () => onChosen(index))))];

    public int ActiveIndex
    {
        get;
        set
        {
            if (value > items.Length)
                return;

            field = value;
            foreach (var (index, item) in items.Index())
                item.ToggleActive = index == value;
        }
    }
}

public sealed class IconText(UIRect row) : Component(row)
{
    private readonly LoadImage image = LoadImage.On(row.Picture(64));
    private readonly TextGraphic label = row.Heading();

    public void Set(string text, WebImage icon)
    {
        label.Text = text;
        image.Load(icon);
    }
}

/// <summary>This is a text field under its label.</summary>
public sealed class LabelCodeField(UIRect column, string name, int lines = 1) : Component(column)
{
    public Message Label { get; } = new(column.Label());

    public TextField Input { get; } = column.Field(name, lines);
}
