/*
 * Exercises markup trees made of elements, bindings, templates and modifiers by writing to a
 * Person view model and reading what the engine bodies then show. A typical test builds a tree,
 * gives it the person as context, places it and changes the person. Bindings carry some writes
 * over at once, while layout, focus and list changes are read after host.Step. ListOf and Shown
 * serve the list tests. The test framework makes a new instance for each test, so host and person
 * are never shared.
 */
using System.Collections.ObjectModel;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Markup;
using Kelvo.Engine.UI;
using static Kelvo.Engine.Markup.AxisLayout;
using static Kelvo.Engine.Markup.Binding;

namespace Kelvo.Engine.Tests.Markup;

public sealed class PageTests : IDisposable
{
    private readonly TestHost host = new();
    private readonly Person person = new();

    public void Dispose() => host.Dispose();

    [Fact]
    public void A_placed_page_shows_its_bound_state_takes_clicks_and_lets_go_when_its_object_is_destroyed()
    {
        var clicks = 0;
        // Friend stays null here, so the path breaks off before it reaches Room: the label keeps
        // the colour 50, 50, 50 and host.Entries stays empty.
        var label = new Text { [Text.ColorProperty] = Bind<Person>(p => p.Friend!.Room) };
        var layout = new FillLayout { [FillLayout.OffsetMinProperty] = Bind<Person>(p => p.Room.X) };
        var row = new Element { X = layout, Y = Fixed(20), Children = { label, new Button { OnClick = { () => clicks++ } } } };
        // The button in here would add 100, so a count of exactly 1 also proves that the click
        // never reached the inactive branch.
        var hidden = new Element
        {
            IsActive = false, Children = { new Image(), new Button { OnClick = { () => clicks += 100 } } },
        };
        var canvas = UICanvas.Create();
        new Page(row, hidden) { X = Fixed(150), BindingContext = person }.Place(canvas.Owner);

        // The bound left offset becomes 30, which leaves 150 - 30 = 120 for the width of the row.
        person.Room = new Rect(30, 0, 0, 0);
        host.Step();
        host.Click(row.Body!);

        Assert.Equal((new Vector2(120, 20), 1), (row.Body!.Size, clicks));
        Assert.Equal(new Color32(50, 50, 50), (Color32)label.Body!.Color);
        canvas.Owner.DestroyNow();
        Assert.Equal(0, person.Listeners);
        Assert.Empty(host.Entries);
    }

    [Fact]
    public void The_screen_that_is_shown_covers_its_frame_and_has_the_keyboard()
    {
        Button[] confirm = [new() { IsFirstFocus = true }, new() { IsFirstFocus = true }];
        var shown = new Element { [Element.FrameProperty] = Bind<Person>(p => p.Room), Children = { confirm[0] } };
        var hidden = new Element { IsActive = false, Children = { confirm[1] } };
        new Page(shown, hidden) { X = Fill(), Y = Fill(), BindingContext = person }.Place(UICanvas.Create().Owner);

        // The expected world area is this frame with each number doubled: 5, 40, 100, 200 gives
        // 10, 80, 200, 400.
        person.Room = new Rect(5, 40, 100, 200);
        host.Step();
        Assert.Equal((new Rect(10, 80, 200, 400), confirm[0].Body), (shown.Body!.WorldArea, Focus.Current));

        shown.IsActive = false;
        hidden.IsActive = true;
        host.Step();
        Assert.Equal((confirm[1].Body, false), (Focus.Current, Focus.IsVisible));
    }

    [Fact]
    public void Names_reach_forward_and_stay_within_their_own_page()
    {
        var (inner, outer) = (ScrollerOf("_content"), ScrollerOf("_content"));
        var innerContent = new Element { Id = "_content" };
        var outerContent = new Element { Id = "_content" };

        // The inner constructor builds its names from inner and innerContent alone. The
        // initializer adds outerContent afterwards, so that element sits below the inner page and
        // yet answers to the outer one. Both scrollers come before their targets, which makes the
        // names reach forward.
        new Page(outer, new Page(inner, innerContent) { Children = { outerContent } }).Place(null);

        Assert.Same(innerContent.Body, inner.Body!.Content);
        Assert.Same(outerContent.Body, outer.Body!.Content);
        Assert.Throws<ArgumentException>(() => new Page(new Element { Id = "_twin" }, new Element { Id = "_twin" }));

        static ScrollRect ScrollerOf(string id) =>
            new() { [ScrollRect.ContentProperty] = BindNamed<Element>(id, content => content.Body) };
    }

    [Fact]
    public void The_context_reaches_the_whole_subtree_before_a_page_hears_of_it_and_a_branch_can_narrow_it()
    {
        person.Friend = new Person { Name = "Ann" };
        var name = new Text { [Text.ContentProperty] = Bind<Person>(p => p.Name) };
        var branch = new Element { [BindableObject.BindingContextProperty] = Bind<Person>(p => p.Friend), Children = { name } };
        var seen = new List<string?>();

        // Initializers run in the order written, so the callback must be set before BindingContext
        // or the first change goes unheard. Replacing Friend later alters only the branch's
        // context: the page is not called again, and Bob comes from reading the text at the end.
        _ = new Page(branch) { ContextChanged = () => seen.Add(name.Content), BindingContext = person };
        person.Friend = new Person { Name = "Bob" };

        Assert.Equal(["Ann", "Bob"], seen.Append(name.Content));
    }

    [Fact]
    public void Cells_follow_their_collection_by_position_and_keep_their_item_as_context()
    {
        var names = new ObservableCollection<string> { "a", "b", "c" };
        person.Friends = names;
        var list = ListOf(new DataTemplate(() => new Element { [Element.NameProperty] = Bind<string>(name => name) }));
        // These two objects are kept to tell a moved cell from a rebuilt one: a must survive all
        // the steps, b must be gone after RemoveAt(1).
        var (a, b) = (list.Body!.Owner.FindChild("a")!, list.Body.Owner.FindChild("b")!);

        (Action Change, string Shown)[] steps =
        [
            (() => names.RemoveAt(1), "head a c"),
            (() => names.Insert(0, "d"), "head d a c"),
            (() => names.Move(0, 2), "head a c d"),
            (() => names.Move(2, 1), "head a d c"),
            (() => names[2] = "e", "head a d e"),
            (() => list.BindingContext = new Person(), "head a d e"),
        ];
        foreach (var (change, shown) in steps)
        {
            change();
            host.Step();
            Assert.Equal(shown, Shown(list));
        }

        Assert.Equal((true, false), (a.IsAlive, b.IsAlive));
        // Another collection replaces the cells even where an item is equal: the new one holds an
        // "a" too, but the old object is destroyed.
        list.BindingContext = new Person { Friends = new[] { "x", "a" } };
        host.Step();
        Assert.Equal(("head x a", false), (Shown(list), a.IsAlive));

        // Unlike a missing collection, a path that breaks off before it empties the list.
        list.BindingContext = null;
        host.Step();
        Assert.Equal("head", Shown(list));
    }

    [Fact]
    public void A_plain_list_is_read_again_when_announced_and_a_selector_error_reaches_the_caller()
    {
        var items = new List<object?> { "text" };
        person.Friends = items;
        var list = ListOf(new ByKind());

        // A List announces nothing itself and the property keeps the same reference, so the items
        // must be read again on the announcement alone.
        items.Add(1);
        person.Announce(nameof(Person.Friends));
        host.Step();

        Assert.Equal("head word number", Shown(list));
        Assert.Throws<NotSupportedException>(() => person.Friends = new object?[] { null });
    }

    [Fact]
    public void A_replaced_modifier_stops_writing_and_the_new_one_applies_itself()
    {
        var scroller = new Scroller();
        new Page(scroller) { BindingContext = person }.Place(null);
        var first = scroller.Spring;
        Assert.Equal(0.25f, scroller.Body!.Elasticity);

        person.Height = 2;
        scroller.Spring = new Spring { [Spring.SecondsProperty] = Bind<Person>(p => p.Height) };
        // The replaced Spring is written to after the swap; if it were still attached, the
        // elasticity would read 9 instead of the 2 bound from Height.
        first.SetValue(Spring.SecondsProperty, 9);
        Assert.Equal(2, scroller.Body.Elasticity);
        person.Height = 3;
        Assert.Equal(3, scroller.Body.Elasticity);
    }

    /// <summary>
    /// The context is set last, when the template, the source binding and head are in place. The
    /// list is placed before it is returned, so callers can use Body at once.
    /// </summary>
    private Element ListOf(DataTemplate template)
    {
        var list = new Element
        {
            ItemTemplate = template,
            [Element.ItemsSourceProperty] = Bind<Person>(p => p.Friends),
            Children = { new VerticalLayoutGroup(), new Element { Name = "head" } },
            BindingContext = person,
        };
        list.Place(null);
        return list;
    }

    private static string Shown(Element list) => string.Join(' ', list.Body!.Owner.Children.Select(child => child.Name));

    private sealed class Page : Element
    {
        public Page(params MarkupNode[] nodes) => Build(nodes);

        public Action? ContextChanged { get; init; }

        protected override void OnBindingContextChanged()
        {
            base.OnBindingContextChanged();
            ContextChanged?.Invoke();
        }
    }

    private sealed class ByKind : DataTemplateSelector
    {
        /// <summary>
        /// The switch runs inside the template's factory, so an item of another kind, null
        /// included, throws when its cell is built and not when the template is chosen.
        /// </summary>
        protected override DataTemplate OnSelectTemplate(object? item, Element container) =>
            new(() => new Element
            {
                Name = item switch { string => "word", int => "number", _ => throw new NotSupportedException() },
            });
    }

    private sealed class Spring : Modifier<ScrollView>
    {
        public static readonly BindableProperty<float> SecondsProperty = Declare("Seconds", 0.25f);

        protected override void ApplyTo(ScrollView component) => component.Elasticity = GetValue(SecondsProperty);
    }

    private sealed class Scroller : ScrollRect
    {
        private static readonly BindableProperty<Spring> SpringProperty = DeclareModifier(nameof(Spring), () => new Spring());

        public Spring Spring { get => GetValue(SpringProperty); set => SetValue(SpringProperty, value); }
    }
}
