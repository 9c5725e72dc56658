/*
 * Checks bindings between markup nodes and a view model, in both directions. Show puts a node
 * under an element whose BindingContext is the shared person and places it, so that its Body
 * exists. Tests then change the person or the control and compare both sides. Person.TakeWrites
 * gives the names of the properties written since the last call, which shows whether a control
 * wrote back. Failed bindings appear in the host's entries, or as exceptions in strict mode.
 */
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Markup;
using Kelvo.Engine.UI;
using static Kelvo.Engine.Markup.Binding;

namespace Kelvo.Engine.Tests.Markup;

public sealed class BindingTests : IDisposable
{
    private readonly TestHost host = new();
    private readonly Person person = new();

    public void Dispose()
    {
        // IsStrict is static and would otherwise carry over into later tests.
        IsStrict = false;
        host.Dispose();
    }

    [Fact]
    public void A_path_follows_each_of_its_links_and_gives_the_default_while_one_is_missing()
    {
        var text = Show(new Text { [Text.ContentProperty] = Bind<Person>(p => p.Friend!.Name!.Length, "{0}/32") });
        // With Friend missing the property gets its default, and the format is not applied: the
        // text is empty, not "/32".
        Assert.Equal("", text.Body!.Text);

        var ann = person.Friend = new Person { Name = "Ann" };
        Assert.Equal("3/32", text.Body.Text);
        ann.Name = "Annie";
        Assert.Equal("5/32", text.Body.Text);

        person.Friend = null;
        // Once the path is broken, the former friend must have no listener left, or the binding
        // would keep following it.
        Assert.Equal(("", 0), (text.Body.Text, ann.Listeners));
        Assert.Empty(host.Entries);
    }

    [Theory]
    [InlineData("Friends", true)]
    [InlineData("", true)]
    [InlineData(null, true)]
    [InlineData("Height", false)]
    public void Only_a_name_on_the_path_or_no_name_at_all_reads_again(string? announced, bool isRead)
    {
        var friends = new List<Person>();
        person.Friends = friends;
        var text = Show(new Text { [Text.FontSizeProperty] = Bind<Person>(p => ((List<Person>)p.Friends!).Count) });
        // The list announces nothing itself, so the count of 1 is seen only if the announcement
        // makes the binding read again. A null or empty name stands for all properties.
        friends.Add(new Person());

        person.Announce(announced);

        Assert.Equal(isRead ? 1 : 0, text.FontSize);
    }

    [Fact]
    public void What_came_from_the_view_model_is_never_written_back_even_where_a_control_cuts_it()
    {
        person.Height = 7;
        person.Name = "Bartholomew";
        person.TakeWrites();
        var slider = Show(new Slider { [Slider.ValueProperty] = Bind<Person>(p => p.Height) });
        var field = Show(new InputField { CharacterLimit = 4, [InputField.TextProperty] = Bind<Person>(p => p.Name) });
        // 7 exceeds the new maximum and the name exceeds both character limits, so the controls
        // must cut what they show. Such a cut is no edit and must not reach the person.
        slider.Max = 0.5f;
        field.CharacterLimit = 2;
        host.Step(2);
        Assert.Equal("", person.TakeWrites());

        slider.Body!.Value = 0.25f;
        Assert.Equal(("Height", 0.25f), (person.TakeWrites(), person.Height));
        person.Height = 0.125f;
        // The one write listed is the test's own; a write back from the slider would add a second.
        Assert.Equal(("Height", 0.125f), (person.TakeWrites(), slider.Body.Value));
    }

    [Fact]
    public void A_write_that_the_view_model_refuses_puts_the_control_back_also_through_a_control_of_ours()
    {
        var tab = Show(new Tab { [Tab.IsOnProperty] = Bind<Person>(p => p.IsSelected) });

        // The change passes from the toggle to the tab's IsOn and on to the person, who records
        // the write but keeps the old value. That value has to come back through both bindings.
        tab.Inner.Body!.Activate();

        Assert.Equal("IsSelected", person.TakeWrites());
        Assert.True(tab.Inner.Body.IsOn);
    }

    /// <summary>
    /// A comma and full-width characters are read as a number too. A lone "-" is none yet, so the
    /// source keeps its 7.
    /// </summary>
    [Theory]
    [InlineData("0.25", 0.25f)]
    [InlineData("-0.3", -0.3f)]
    [InlineData("0,5", 0.5f)]
    [InlineData("ー０。５", -0.5f)]
    [InlineData("-", 7)]
    public void A_number_reaches_its_source_key_by_key_and_is_formatted_only_when_the_edit_ends(string keys, float expected)
    {
        person.Height = 7;
        var field = new InputField
        {
            ContentType = FieldContent.DecimalNumber, [InputField.TextProperty] = Bind<Person>(p => p.Height, "{0:F2}"),
        };
        var box = new Element { Children = { field, new Image() }, BindingContext = person };
        // Clicks and keys need a canvas, so this test does not use Show.
        box.Place(UICanvas.Create().Owner);

        host.Click(box.Body!);
        foreach (var key in keys)
            host.Type($"{key}");

        // The length shows that the text is left as typed during the edit: "-0.3" has 4
        // characters, while the format would make it "-0.30".
        Assert.Equal((expected, keys.Length), (person.Height, field.Body!.Text.Length));
        person.TakeWrites();
        host.Press(Key.Enter);
        // Ending the edit formats the text, but this must not count as another write.
        Assert.Equal(($"{expected:F2}", ""), (field.Body.Text, person.TakeWrites()));
    }

    [Fact]
    public void A_binding_can_keep_its_last_value_while_its_path_is_broken()
    {
        person.Friend = new Person { Name = "Ann" };
        var text = Show(new Text { [Text.ContentProperty] = Bind<Person>(p => p.Friend!.Name) with { KeepsLastValue = true } });

        person.Friend = null;

        Assert.Equal("Ann", text.Content);
    }

    [Fact]
    public void A_write_through_a_missing_link_is_dropped()
    {
        var slider = Show(new Slider { [Slider.ValueProperty] = Bind<Person>(p => p.Friend!.Height) });
        slider.Body!.Value = 0.5f;

        person.Friend = new Person();

        // The write is not kept for later: the new friend receives nothing, and the slider takes
        // the friend's 0.
        Assert.Equal(("", 0), (person.Friend.TakeWrites(), slider.Body.Value));
    }

    [Fact]
    public void A_component_is_handed_over_when_it_comes_into_being_and_to_each_later_source()
    {
        var element = new Element { [Element.BodyProperty] = Bind<Person>(p => p.Friend!.Portrait), BindingContext = person };
        var early = person.Friend = new Person();
        // The body comes into being here, and the friend set beforehand receives it; the next one
        // receives it on being assigned.
        element.Place(null);
        var late = person.Friend = new Person();

        Assert.All([early, late], friend => Assert.Equal(("Portrait", element.Body), (friend.TakeWrites(), friend.Portrait)));
    }

    [Fact]
    public void A_value_set_from_any_thread_has_arrived_when_the_setter_returns_and_ends_a_one_way_binding()
    {
        var text = Show(new Text { [Text.ContentProperty] = Bind<Person>(p => p.Name) });
        var seen = "";
        // The setter waits for the main thread, so this thread has to step until the task is done.
        // Reading the body right after it proves that the value has arrived.
        var setter = Task.Run(() =>
        {
            text.Content = "Mine";
            seen = text.Body!.Text;
        });
        host.StepUntil(() => setter.IsCompleted);
        person.Name = "Theirs";

        Assert.Equal(("Mine", "Mine"), (seen, text.Content));
    }

    [Fact]
    public void A_binding_that_cannot_work_is_named_once()
    {
        Show(new Text { [Text.FontProperty] = Bind<Person>(p => p.Height) });
        // Makes the faulty binding read again, which must not add a second entry.
        person.Height++;
        Show(new Text { [Text.ContentProperty] = Bind<Uri>(uri => uri.Host) });
        Show(new Text { [Text.ContentProperty] = Bind<Person>(p => p.Mother.Name) });
        Show(new Element { [Element.BodyProperty] = Bind<Person>(p => p.Listeners) });
        // No BindingContext is set here, unlike in Show.
        new Element { [Element.NameProperty] = Bind<Person>(p => p.Friend!.Name) }.Place(null);

        // The piece after the first quotation mark of each entry is the binding's path.
        Assert.Equal(
            ["Height", "Host", "Mother.Name", "Listeners", "Friend.Name"],
            host.Entries.Select(entry => entry.Text.Split('"')[1]));
    }

    [Fact]
    public void Strict_mode_throws_instead_but_lets_a_page_wait_for_what_may_be_absent()
    {
        IsStrict = true;
        var page = Show(new Element
        {
            [BindableObject.BindingContextProperty] = Bind<Person>(p => p.Friend),
            Children = { new Text { [Text.ContentProperty] = Bind<Person>(p => p.Friend!.Name) } },
        });
        person.Friend = new Person();
        // The page's own context is now the new friend, so the child looks for that friend's
        // friend, who is still missing. It is listed as unresolved instead of throwing.
        Assert.Contains("Friend.Name", Assert.Single(page.UnresolvedBindings));
        person.Friend.Friend = person;
        Assert.Empty(page.UnresolvedBindings);

        Assert.Throws<InvalidOperationException>(
            () => Show(new Element { [Element.NameProperty] = Bind<Person>(p => p.Mother.Name) }));
    }

    private T Show<T>(T node) where T : MarkupNode
    {
        new Element { Children = { node }, BindingContext = person }.Place(null);
        return node;
    }

    private sealed class Tab : Element
    {
        public static readonly BindableProperty<bool> IsOnProperty =
            BindableProperty.Create<Tab, bool>(nameof(IsOn), mode: BindingMode.TwoWay);

        /// <summary>
        /// Bound to the tab itself rather than to the BindingContext, so the toggle follows IsOn
        /// whatever context the tab is given.
        /// </summary>
        public Tab() => Build(Inner = new Toggle { [Toggle.IsOnProperty] = Bind(this, tab => tab.IsOn) });

        public Toggle Inner { get; }

        public bool IsOn { get => GetValue(IsOnProperty); set => SetValue(IsOnProperty, value); }
    }
}
