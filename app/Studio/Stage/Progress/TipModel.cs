using System.Collections.Immutable;

namespace Kelvo.Main.Studio.Stage.Progress;

/// <summary>A hint to read while a stage loads.</summary>
public sealed record TipModel(string title, string body)
{
    /// <summary>In the language that is current now.</summary>
    public static ImmutableArray<TipModel> tips
    {
        get
        {
            var texts = Texts.Current.Main.Studio.Stage.Progress.TipModel;
            return
            [
                new(texts.Title.Landscape, texts.Body.Landscape),
                new(texts.Title.Posing, texts.Body.Posing),
                new(texts.Title.Hub, texts.Body.Hub),
                new(texts.Title.Focus, texts.Body.Focus),
            ];
        }
    }
}
