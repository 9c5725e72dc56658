/*
 * Checks that a dropdown opens its list on the side with room, reports a choice by its index and
 * can be closed without choosing. Open builds the control and clicks it open, and the tests go on
 * from there.
 */
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.UI;
using static Kelvo.Testing.Elements;

namespace Kelvo.Engine.Tests.UI;

public sealed class DropdownTests : UITest
{
    private readonly DropdownControl dropdown = new() { Options = ["One", "Two", "Three"] };
    private readonly List<int> changes = [];

    [Theory]
    [InlineData(200, 160)]
    [InlineData(10, 50)]
    public void The_list_opens_where_there_is_room_and_a_click_chooses(float y, float secondY)
    {
        Open(y);
        var second = (UIRect)Scene.Find("Two")!.Transform;
        // Three rows of 20 need 60 units. Below a box at 200 the second row lies at 160; above a
        // box at 10, whose top is 30, it lies at 50, between "Three" at 30 and "One" at 70.
        AssertRect(new Rect(20, secondY, 100, 20), PlaceOf(second));

        Host.Click(second);

        Assert.Equal([1], changes);
        Assert.Equal(("Two", false), (dropdown.Caption!.Text, dropdown.IsOpen));
    }

    [Fact]
    public void Escape_and_a_click_beside_the_list_only_close_it()
    {
        Open(200);
        Host.Press(Key.Escape);
        // The list uses up the Escape, so the key does not also count as a back press.
        Assert.False(dropdown.IsOpen || UIInput.BackPressed);

        Host.Click(dropdown.Rect);
        Host.Click(new Vector2(2, 2));
        Assert.False(dropdown.IsOpen);
        Assert.Empty(changes);
    }

    private void Open(float y)
    {
        var box = Box(Root, 20, y, 100, 20, Solid(), dropdown);
        Child(box, dropdown.Caption = new TextGraphic()).Fill();
        Child(box, new TextGraphic(), dropdown.ItemTemplate = new ButtonControl()).Owner.IsActive = false;
        dropdown.Changed.AddListener(changes.Add);
        Host.Click(box);
    }
}
