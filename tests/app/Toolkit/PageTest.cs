using System.Runtime.CompilerServices;
using Kelvo.Engine.Hosting;

namespace Kelvo.Tests;

/// <summary>
/// Shows elements on a canvas of 190 by 340 units, in English and with strict bindings; a logged line fails the test.
/// </summary>
public abstract class PageTest : IDisposable
{
    protected PageTest()
    {
        Binding.IsStrict = true;
        Texts.CurrentCrowdinLanguageCode = "en";
        Canvas = UICanvas.Create();
    }

    protected TestHost Host { get; } = new();

    protected UICanvas Canvas { get; }

    protected SampleModel Model { get; } = new();

    public void Dispose()
    {
        var entries = Host.Entries;
        Binding.IsStrict = false;
        Host.Dispose();
        GC.SuppressFinalize(this);
        Assert.Empty(entries);
    }

    /// <summary>Places the element in a page that fills the canvas, and runs a frame.</summary>
    protected T Show<T>(T element, ViewModel? model = null) where T : Element
    {
        new Element { X = Fill(), Y = Fill(), Children = { element }, BindingContext = model ?? Model }.Place(Canvas.Owner);
        Host.Step();
        return element;
    }

    /// <summary>The nodes of a kind below an element, in document order.</summary>
    protected static List<T> All<T>(Element root) =>
        [.. root.Children.SelectMany(node => new[] { node }.OfType<T>().Concat(node is Element child ? All<T>(child) : []))];

    protected static Element Named(Element root, string name) => All<Element>(root).First(element => element.Name == name);

    /// <summary>The texts that are drawn.</summary>
    protected static string[] TextsOf(Element root) =>
    [
        .. root.Body!.Owner.GetComponentsInTree<TextGraphic>()
            .Where(text => text.IsActiveAndEnabled && text.Text != "").Select(text => text.Layout.VisibleText),
    ];

    /// <summary>The place on the screen so many canvas units from an element's middle.</summary>
    protected Vector2 PointOf(Element element, float x = 0, float y = 0) =>
        element.Body!.WorldArea.Center + new Vector2(x, y) * Canvas.ScaleFactor;

    protected void Click(Element element) => Host.Click(element.Body!);
}

/// <summary>A view model that keeps a list of what is written to it.</summary>
public sealed class SampleModel() : ViewModel(new Resources())
{
    public List<string> Writes { get; } = [];

    public float Amount { get; set => Record(ref field, value); }
    public bool IsChecked { get; set => Record(ref field, value); }
    public int Page { get; set => Record(ref field, value); }
    public Vector2 Position { get; set => Record(ref field, value); }

    private void Record<T>(ref T stored, T value, [CallerMemberName] string name = "")
    {
        Writes.Add(name);
        Set(ref stored, value, name);
    }
}
