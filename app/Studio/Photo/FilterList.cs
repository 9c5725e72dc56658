using Kelvo.Engine.Files;
using Kelvo.Engine.PostProcessing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.PostProcessing;

/// <summary>The filters that photo mode offers, in their order. A profile's name is the label of its tile.</summary>
public sealed class FilterList : DataAsset
{
    public const string Address = "photo/filters";

    [Setting]
    public PostProcessProfile[] Filters { get; init; } = [];
}
