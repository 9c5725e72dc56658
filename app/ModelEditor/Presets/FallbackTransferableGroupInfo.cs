namespace Kelvo.Main.ModelEditor.Category;

/// <summary>The ids of the groups that fill a place which another preset has left bare.</summary>
public sealed class FallbackTransferableGroupInfo
{
    public required string f00FallbackTopsTransferableId;
    public required string f00FallbackBottomsTransferableId;
    public required string f00FallbackHairFrontId;
    public required string f00FallbackHairBackId;
    public required string m00FallbackTopsTransferableId;
    public required string m00FallbackBottomsTransferableId;
    public required string m00FallbackHairFrontId;
    public required string m00FallbackHairBackId;
}
