namespace Kelvo.Content.Tests;

public class ProductTests : BuiltContent
{
    /// <summary>An upload names the catalogue's item for each of its leaf groups, and fails if one has none.</summary>
    [Theory]
    [InlineData("F00")]
    [InlineData("M00")]
    public void Every_leaf_group_of_a_new_character_has_an_item(string modelType)
    {
        var groups = NewCharacter(modelType).GetActiveLeafTransferableGroups().Values;
        Assert.NotEmpty(groups);
        Assert.Empty(groups.Select(group => group.ResourceName).Except(AllItems.Select(item => item.ItemId)));
    }
}
