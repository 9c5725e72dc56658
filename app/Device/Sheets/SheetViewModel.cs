using System.Collections;
using Kelvo.Engine.Hosting;

namespace Kelvo.Sheets;

/// <summary>A card over the whole program, with a button that goes on and one that leaves. It is shown once.</summary>
public abstract class SheetViewModel(Resources resources) : ViewModel(resources)
{
    private const float ArriveSeconds = 0.22f;
    private const float LeaveSeconds = 0.14f;
    private const float FirstScale = 0.94f;

    /// <summary>Is raised when the sheet has faded out.</summary>
    public event Action? Gone;

    public abstract string Title { get; }
    public abstract string Description { get; }
    public abstract string ConfirmationText { get; }
    public virtual string CancelText => Messages.Common.Cancel;
    public virtual bool CanConfirm => true;

    public bool IsOpen { get; private set => Set(ref field, value); } = true;
    public float Opacity { get; private set => Set(ref field, value); }
    public Vector3 Scale { get; private set => Set(ref field, value); } = new(FirstScale);

    public abstract void Confirm();

    /// <summary>What the second button and the back key do.</summary>
    public virtual void Cancel() => Close();

    /// <summary>Takes the sheet away without telling anybody.</summary>
    public virtual void Close() => IsOpen = false;

    /// <summary>Moves the sheet in, waits until it is closed, and fades it from wherever it then is.</summary>
    internal IEnumerator Move()
    {
        for (var time = 0f; IsOpen; time += Time.RealDelta)
        {
            if (Opacity < 1)
            {
                Opacity = 1 - MathF.Pow(1 - MathF.Min(time / ArriveSeconds, 1), 4);
                Scale = new(float.Lerp(FirstScale, 1, Opacity));
            }

            yield return null;
        }

        while (Opacity > 0)
        {
            Opacity = MathF.Max(Opacity - Time.RealDelta / LeaveSeconds, 0);
            yield return null;
        }

        Gone?.Invoke();
    }
}
