namespace KelvoSDK.Examples.Core;

/// <summary>Fills its object with a copy of the template for each element of a list.</summary>
public sealed class VerticalScrollGroup(UIRect content, SceneObject template) : Component(content)
{
    public void Insert<T, TItem>(IEnumerable<T> data, Action<TItem>? onSelect = null) where TItem : VerticalScrollItem<T>
    {
        DeleteAllChildren();
        foreach (var element in data)
        {
            var item = AddChild<TItem>(template);
            item.Init(element);
            if (onSelect is not null)
                item.OnSelect = selected => onSelect((TItem)selected);
        }
    }
}

/// <summary>Shows one element of a list. A button on the same object selects it.</summary>
public abstract class VerticalScrollItem<T> : Component
{
    public Action<VerticalScrollItem<T>>? OnSelect { get; set; }

    public abstract void Init(T baseData);

    public void OnClickVerticalItem() => OnSelect?.Invoke(this);

    protected override void OnCreated() => Owner.GetComponent<ButtonControl>()?.Clicked.AddListener(OnClickVerticalItem);
}
