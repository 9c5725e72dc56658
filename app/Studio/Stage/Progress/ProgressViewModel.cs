using System.Collections.Immutable;

namespace Kelvo.Main.Studio.Stage.Progress;

/// <summary>The tips of the loading overlay. The page that was read last is the first of the next stage.</summary>
public sealed class ProgressViewModel : ViewModel
{
    public ProgressViewModel(MainViewModel main) : base(main.Resources)
    {
        Main = main;
        Tips = [.. TipModel.tips.Select((_, index) => new TipViewModel(this, index))];
    }

    public MainViewModel Main { get; }

    public ImmutableArray<TipViewModel> Tips { get; }

    public int TipIndex
    {
        get;
        set
        {
            field = value;
            foreach (var tip in Tips)
                tip.UpdateIsSelected();

            OnPropertyChanged();
        }
    }
}

/// <summary>A tip's page and its dot. It keeps the language in which it was made.</summary>
public sealed class TipViewModel(ProgressViewModel progress, int index) : ViewModel(progress.Resources)
{
    private static readonly Color Unselected = new BlackFade40 { Destination = Color.White };

    private readonly TipModel tip = TipModel.tips[index];

    public ProgressViewModel Progress { get; } = progress;

    public string Title => tip.title;

    public string Body => tip.body;

    public Color Color => Progress.TipIndex == index ? OrvaneBlue : Unselected;

    public void UpdateIsSelected() => OnPropertyChanged(nameof(Color));
}
