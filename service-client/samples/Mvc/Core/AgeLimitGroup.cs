namespace KelvoSDK.Examples.Core;

/// <summary>Carries the number that the toggle on its object stands for.</summary>
public sealed class ToggleNumericValue(ToggleControl toggle, int value) : Component(toggle)
{
    public int Value => value;

    public static int Of(ToggleControl toggle) => toggle.Owner.GetComponent<ToggleNumericValue>()!.Value;
}

/// <summary>Three toggles stand for the values of <see cref="EnumAgeLimit"/>, and exactly one of them is on.</summary>
public sealed class AgeLimitGroup : Component
{
    private readonly Message title;
    private readonly List<ToggleControl> toggles = [];

    public AgeLimitGroup(UIRect column, Action<ToggleControl> onChanged) : base(column)
    {
        title = new Message(column.Label());
        var row = column.Row();
        foreach (var limit in Enum.GetValues<EnumAgeLimit>())
        {
            var toggle = row.CheckBox();
            toggle.Rect.Width(140);
            toggle.IsOn = limit == EnumAgeLimit.normal;
            _ = new ToggleNumericValue(toggle, (int)limit);
            toggles.Add(toggle);
            toggle.Changed.AddListener(_ =>
            {
                toggles.ForEach(each => each.SetSilently(each == toggle));
                onChanged(toggle);
            });
        }
    }

    /// <param name="optionKeys">The keys of the three labels, from all ages upwards.</param>
    public void Translate(string titleKey, params string[] optionKeys)
    {
        title.Translate(titleKey);
        foreach (var (toggle, key) in toggles.Zip(optionKeys))
            toggle.Caption().Text = Translator.Lang.Get(key);
    }
}
