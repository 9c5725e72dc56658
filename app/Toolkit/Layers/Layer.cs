using System.Collections;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using static Kelvo.Engine.Markup.PropertiesOf<Kelvo.View.Layer>;

namespace Kelvo.View;

/// <summary>
/// Moves its content in and out. The content is made when it is first shown, and keeps its state from then on. It takes
/// input from the first frame of its arrival, and none while it leaves.
/// </summary>
public sealed class Layer : Element
{
    public static readonly BindableProperty<bool> IsShownProperty = Declare(nameof(IsShown), false, layer => layer.Start());

    private readonly Func<Element> makeContent;
    private readonly CanvasGroup group = new();
    private readonly FillLayout shift = Fill();
    private readonly Element holder;
    private Element? content;
    private RunningTask? movement;
    private float presence;

    public Layer(Func<Element> makeContent)
    {
        this.makeContent = makeContent;
        X = Fill();
        Y = Fill();
        IsActive = false;
        Build(holder = new Element { X = shift, Y = Fill(), Children = { group } });
    }

    public bool IsShown { get => GetValue(IsShownProperty); set => SetValue(IsShownProperty, value); }

    public Motion Motion { get; set; }

    /// <summary>Lies behind the content until that has arrived, for a page with nothing behind it.</summary>
    public Image? Ground { get; init => Children.Add(field = value!); }

    protected override void OnDestroyed()
    {
        movement?.Stop();
        base.OnDestroyed();
    }

    private void Start()
    {
        movement?.Stop();
        group.BlocksRaycasts = IsShown;
        group.Interactable = IsShown;

        // What comes back while it fades out is as new as any other: a click of this frame was not meant for its buttons.
        if (IsShown && Motion.Fades)
            IsActive = false;

        movement = FrameTasks.Start(IsShown ? Arrive() : Leave());
    }

    private IEnumerator Arrive()
    {
        IsActive = true;
        if (content is null)
            holder.Children.Add(content = makeContent());

        var start = presence;
        for (var time = 0f; time < Motion.ArriveSeconds; time += StepSeconds)
        {
            Pose(float.Lerp(start, 1, 1 - MathF.Pow(1 - time / Motion.ArriveSeconds, 4)));
            yield return null;
        }

        Pose(1);
    }

    private IEnumerator Leave()
    {
        while (presence > 0 && Motion.LeaveSeconds > 0)
        {
            yield return null;
            Fade(MathF.Max(presence - StepSeconds / Motion.LeaveSeconds, 0));
        }

        presence = 0;
        IsActive = false;
    }

    /// <summary>The frame that makes the content can be a long one, and must not swallow the movement.</summary>
    private static float StepSeconds => MathF.Min(Time.RealDelta, 0.05f);

    private void Pose(float amount)
    {
        Fade(amount);
        holder.LocalScale = new(float.Lerp(Motion.Scale, 1, amount));
        shift.OffsetMin = shift.OffsetMax = Motion.Shift * (1 - amount);
        Ground?.Enabled = amount < 1;
    }

    private void Fade(float amount)
    {
        presence = amount;
        group.Alpha = Motion.Fades ? amount : 1;
    }
}
