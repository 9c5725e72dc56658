using Kelvo.Engine.Drawing;
using Kelvo.Engine.UI;

namespace Kelvo.Testing;

// What the user sees and clicks. Only elements that are shown count, and of several the one that is drawn last.
internal sealed partial class RunningProgram
{
    /// <summary>The texts that are drawn.</summary>
    public string[] Texts => [.. Entry.Owner.ShownTexts().Select(text => text.Text)];

    /// <summary>Finds an element by its name, or by the names of several that lie in one another: "Home/StudioButton".</summary>
    public UIRect? TryFind(string path) => FindAll(path).LastOrDefault();

    /// <summary>All that <see cref="TryFind"/> chooses from, such as the cells of a list, in the order of drawing.</summary>
    public List<UIRect> FindAll(string path) => Entry.Owner.FindShown(path);

    public UIRect Find(string path) => TryFind(path) ?? throw NotShown(path);

    public UIRect FindText(string text) =>
        Entry.Owner.ShownTexts().LastOrDefault(shown => shown.Text == text)?.Rect ?? throw NotShown(text);

    /// <summary>Clicks on the element's middle, whatever may lie over it, and settles.</summary>
    public void Click(string path) => Click(Find(path));

    /// <inheritdoc cref="Click(string)"/>
    public void ClickText(string text) => Click(FindText(text));

    /// <inheritdoc cref="Click(string)"/>
    public void Click(UIRect element)
    {
        Host.Click(element);
        Settle();
    }

    /// <summary>Draws the window, and keeps the picture in the gallery under "app/" and that name.</summary>
    public Picture Keep(string name)
    {
        var picture = Host.Draw();
        Gallery.Keep(picture, $"app/{name}");
        return picture;
    }

    private InvalidOperationException NotShown(string what) =>
        new($"\"{what}\" is not shown on {Main.Mode} under {Main.ActiveOverlay}. The texts are: {string.Join(" | ", Texts)}");
}
