/*
 * Builds one screen of scrollable lists, text fields and a dropdown, in two stages. Build creates
 * and places the elements and returns; UseLater then waits for the layout, scrolls three of the
 * views and clicks the menu open. Row and Slot make the entries.
 */
using Engine.Input;
using Engine.Interface;

namespace PicturesTests;

/// <summary>Lists, grids and scroll views scrolled halfway, an open menu, and text fields with the cursor in them.</summary>
public class Lists : InterfacePicture
{
    protected override float Seconds => 1;

    protected override void Build()
    {
        ShowBoxes();
        Show(new MBlurElement(), 0, 0, 1920, 1080);

        var scroll = new MScrollView { Space = 8 };
        for (var i = 0; i < 20; i++)
            scroll.AddElement(Row($"Row {i + 1}"));
        Show(scroll, 64, 64, 400, 440);

        var wide = new MScrollView { Mode = ScrollMode.Horizontal, Space = 8 };
        for (var i = 0; i < 20; i++)
            wide.AddElement(Slot(i));
        Show(wide, 64, 560, 400, 140);

        var grid = new MGridView { itemWidth = 124, itemHeight = 124, horizontalSpace = 8, verticalSpace = 8 };
        for (var i = 0; i < 14; i++)
            grid.AddElement(Slot(i));
        Show(grid, 528, 64, 660, 440);

        // Binding changes only the number, so a slot keeps the rarity class that Slot(0) gave it.
        // Slot must contain a Label, or the binding fails.
        var endless = new MGridViewPro { makeItem = () => Slot(0), bindItem = (slot, index) => slot.Find<Label>()!.Text = $"{index}" };
        endless.SetItemWidth(124);
        endless.SetItemHeight(124);
        endless.SetSpaceX(8);
        endless.SetSpaceY(8);
        endless.itemsSource = Enumerable.Range(0, 10_000).ToList();
        Show(endless, 528, 560, 660, 440);

        var full = new MTextField { Value = "A text that is much longer than its field, written up to its very end" };
        Show(full, 1252, 64, 460, 56);
        full.Focus();
        full.SelectAll();
        Show(new MTextField { Value = "مرحبا ไทย हिन्दी" }, 1252, 144, 460, 56);

        var menu = new MDropdown { Space = 4 };
        menu.SetOptionList(new[] { "Low", "Medium", "High", "An option with many words" }, 1);
        Show(menu, 1252, 224, 460, 56);
        // Times 1.5 this is (1470, 252), inside the menu's box from (1252, 224) to (1712, 280). If
        // the menu moves, this point must move too.
        var place = new Vector2(980, 168);
        UseLater().Forget();

        // Waits until all elements have their places.
        async Task UseLater()
        {
            // The width is NaN until the layout has run, and offsets set earlier would have no
            // sizes to refer to.
            while (float.IsNaN(menu.Box.Width))
                await Frame.Next();
            await Frame.Next();
            scroll.Offset = new Vector2(0, 300);
            wide.Offset = new Vector2(600, 0);
            // With five columns and rows 132 apart, this offset falls in row 757, which starts
            // with item 3785.
            endless.ScrollView.Offset = new Vector2(0, 100_000);
            await Click(place);
        }
    }

    static async Task Click(Vector2 place)
    {
        // Press and release share pointer 1 and the position, but come in separate frames.
        Devices.Feed(new InputEvent(InputKind.PointerDown, 1) { Position = place });
        await Frame.Next();
        Devices.Feed(new InputEvent(InputKind.PointerUp, 1) { Position = place });
    }

    static MButton Row(string text)
    {
        var row = new MButton();
        row.AddClass("choice");
        row.Add(new MLabel { Text = text });
        return row;
    }

    static Element Slot(int index)
    {
        var slot = new Element();
        slot.AddClass("slot");
        // The class repeats after five slots: index 4 gives rarity5 and index 5 gives rarity1
        // again.
        slot.AddClass($"rarity{index % 5 + 1}");
        foreach (var part in new[] { "glow", "foot" })
        {
            var element = new Element();
            element.AddClass(part);
            slot.Add(element);
        }
        var number = new Label { Text = $"{index}" };
        number.AddClass("count");
        slot.Add(number);
        return slot;
    }
}
