/*
 * Compares a list of 100 cells made from a template and bindings with the same cells put together
 * by hand, then counts what property changes cost. List times ReplaceCells against ReplaceBare,
 * which both rebuild everything and run one step. The announcements that follow go to the items
 * that the last ReplaceCells left in a shared variable, so the ratio must come first: before it
 * that array is empty and the loops would count nothing.
 */
using System.ComponentModel;
using Kelvo.Engine;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Markup;
using Kelvo.Engine.UI;
using static Kelvo.Engine.Markup.AxisLayout;
using static Kelvo.Engine.Markup.Binding;
using static Kelvo.Testing.Elements;

namespace Kelvo.Bench.Interface;

/// <summary>What pages and bindings add to the cost of the components that they stand for.</summary>
internal static class MarkupMeasures
{
    private const int Cells = 100;

    [Measure("markup list of 100")]
    private static void List(Report report)
    {
        using var host = new TestHost();
        var canvas = UICanvas.Create();
        var list = new Element { X = Fill(), ItemTemplate = DataTemplate.Of<Cell>(), Children = { new GridLayoutGroup() } };
        list.Place(canvas.Owner);
        var bare = Child(canvas.Rect);
        var items = Array.Empty<Item>();
        report.Ratio("replacing all cells, with layout", 8, ReplaceCells, ReplaceBare);

        // Both are made before the bytes are read, so they do not count. Item has no property
        // called "Other", while an empty name means by convention that all properties have
        // changed.
        PropertyChangedEventArgs unbound = new("Other"), everything = new("");
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        foreach (var item in items)
            item.Announce(unbound);

        report.Count("a name that nothing binds, allocated", GC.GetAllocatedBytesForCurrentThread() - bytes, 0, "bytes");

        var visits = UILayout.Visits;
        foreach (var item in items)
            item.Announce(everything);

        // Layout gets its chance to run here; without the step, a needless request for it would go
        // unnoticed.
        host.Step();
        report.Count("all announced unchanged, laid out", UILayout.Visits - visits, 0, "visits");

        void ReplaceCells()
        {
            // Items are compared by reference, so new objects with the same names still count as
            // different, and no cell can be kept because its item is equal.
            list.ItemsSource = items = [.. Enumerable.Range(0, Cells).Select(number => new Item($"Item {number}"))];
            host.Step();
        }

        // Has to build the same components as Cell, with the same sizes; otherwise the ratio would
        // compare two different lists.
        void ReplaceBare()
        {
            bare.Owner.Destroy();
            bare = Child(canvas.Rect, new GridLayout()).Span(Axis.X);
            for (var number = 0; number < Cells; number++)
            {
                var cell = Child(bare, new StackLayout { IsVertical = true }, new ButtonControl());
                Child(Child(cell, new ImageGraphic(), new LayoutOverride { FlexibleHeight = 1 }), new TextureGraphic()).Fill(2);
                Child(cell, new TextGraphic { Text = $"Item {number}", FontSize = 6 });
            }

            host.Step();
        }
    }

    /// <summary>
    /// Its values never change, so an announcement makes the bindings read again but gives the
    /// layout no reason to run.
    /// </summary>
    private sealed class Item(string name) : INotifyPropertyChanged
    {
        public event PropertyChangedEventHandler? PropertyChanged;

        public string Name => name;
        public bool IsSelected => true;
        public Color Color => Color.White;

        public void Announce(PropertyChangedEventArgs change) => PropertyChanged?.Invoke(this, change);
    }

    private sealed class Cell : Element
    {
        /// <summary>
        /// The upper element takes the spare height and holds a picture inset by 2 on all sides;
        /// the name stands below. Three values are bound: the image's enabled state, the picture's
        /// colour and the text.
        /// </summary>
        public Cell() => Build(
            new VerticalLayoutGroup(),
            new Button(),
            new Element
            {
                Children =
                {
                    new Image { [Image.EnabledProperty] = Bind<Item>(item => item.IsSelected) },
                    new LayoutElement { FlexibleHeight = 1 },
                    new Element
                    {
                        X = Fill(2, -2), Y = Fill(2, -2),
                        Children = { new RawImage { [RawImage.ColorProperty] = Bind<Item>(item => item.Color) } },
                    },
                },
            },
            new Element { Children = { new Text { FontSize = 6, [Text.ContentProperty] = Bind<Item>(item => item.Name) } } });
    }
}
