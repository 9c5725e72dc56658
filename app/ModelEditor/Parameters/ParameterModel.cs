namespace Kelvo.Main.ModelEditor.Category;

/// <summary>A slider of a category.</summary>
public class ParameterModel
{
    public string displayName = "";
}

/// <summary>A slider from 0 to 1 for one key.</summary>
public sealed class SingleParameterModel : ParameterModel
{
    public string key = "";
}

/// <summary>A slider from -1 to 1, whose halves drive a key each.</summary>
public sealed class CombinedParameterModel : ParameterModel
{
    public string negativeKey = "";
    public string positiveKey = "";
}
