namespace Kelvo.Engine.Animation;

/// <summary>How a fade speeds up and slows down: a cubic Bézier curve from (0, 0) to (1, 1), given by its two handles.</summary>
internal sealed class FadeCurve(Vector2 first, Vector2 second)
{
    public static FadeCurve Parse(float[] handles) => handles is [>= 0 and <= 1, >= 0 and <= 1, >= 0 and <= 1, >= 0 and <= 1]
        ? new(new(handles[0], handles[1]), new(handles[2], handles[3]))
        : throw new InvalidDataException("A curve needs four numbers from 0 to 1.");

    /// <summary>How far the fade has come when that share of its time has passed.</summary>
    public float At(float time)
    {
        var along = 0.5f;
        for (var step = 0.25f; step > 1e-5f; step /= 2)
            along += PointAt(along).X < time ? step : -step;

        return PointAt(along).Y;
    }

    private Vector2 PointAt(float along) =>
        3 * along * (1 - along) * Vector2.Lerp(first, second, along) + new Vector2(along * along * along);
}
