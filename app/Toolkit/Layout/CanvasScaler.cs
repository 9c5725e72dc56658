using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.UI;

/// <summary>Makes one unit of the canvas on its object one point, a 72nd of an inch, at the screen's density.</summary>
public sealed class CanvasScaler : Component, IUpdate
{
    private const float PointsPerInch = 72, UsualDensity = 160;

    private float lastDensity;

    /// <summary>Pixels for each unit at so many dots per inch; 0 stands for a density that is not known.</summary>
    public static float ScaleFor(float density) => (density > 0 ? density : UsualDensity) / PointsPerInch;

    public void Update()
    {
        if (lastDensity > 0 && MathUtil.Approximately(Screen.Density, lastDensity))
            return;

        lastDensity = Screen.Density;
        Owner.GetComponent<UICanvas>()?.ScaleFactor = ScaleFor(lastDensity);
    }
}
