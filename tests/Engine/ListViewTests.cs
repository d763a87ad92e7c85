/*
 * Tests that ListView makes rows only for the visible part of its source, reuses them while
 * scrolling, and keeps the focus through a refresh. An InterfaceStage runs the frame that each
 * change of the offset needs.
 */
using Engine.Interface;
using Xunit;

namespace EngineTests;

public class ListViewTests
{
    [Fact]
    public void Only_the_rows_near_the_view_exist()
    {
        var stage = new InterfaceStage();
        var made = 0;
        var list = stage.Add(new ListView { RowHeight = 50 }, 0, 0, 300, 500);
        list.MakeItem = () =>
        {
            made++;
            return new Label();
        };
        list.BindItem = (row, index) => ((Label)row).Text = $"{index}";
        list.ItemsSource = Enumerable.Range(0, 10000).ToArray();
        list.ScrollToItem(0);
        stage.Step();
        stage.Step();
        Assert.Equal(0, list.ScrollView.Offset.Y);
        // A view of 500 with rows of 50 shows 10, and up to four spare rows are allowed.
        Assert.InRange(made, 10, 14);

        // The last offset is the end of the list: 10000 * 50 - 500 = 499500.
        foreach (var offset in new[] { 100, 5000, 123456, 499500 })
        {
            list.ScrollView.Offset = new(0, offset);
            stage.Step();
            // Rows that aren't in use may remain as hidden children with old texts, so only
            // displayed ones count.
            var first = Enumerable.Min(list.Content.Children.Cast<Label>().Where(row => row.Resolved.Display == Display.Flex)
                .Select(row => int.Parse(row.Text)));
            // For 123456 the whole-number division gives 2469, so the first row is 2468 or 2469.
            Assert.InRange(first, offset / 50 - 1, offset / 50);
        }
        Assert.InRange(made, 10, 16);
    }

    [Fact]
    public void A_refresh_leaves_the_focus_on_its_row()
    {
        var stage = new InterfaceStage();
        var list = stage.Add(new ListView { RowHeight = 50 }, 0, 0, 300, 500);
        list.MakeItem = static () => new Button();
        list.BindItem = static (row, index) => row.Name = $"{index}";
        list.ItemsSource = Enumerable.Range(0, 100).ToList();
        stage.Step();
        foreach (var offset in new[] { 120, 700, 430 })
        {
            list.ScrollView.Offset = new(0, offset);
            stage.Step();
        }
        // At offset 430 rows 8 to 18 are in view, so row 12 exists.
        Focus.Set(list.Content.Find("12"));
        list.ItemsSource.Add(100);
        list.RefreshItems();
        Assert.Equal("12", Focus.Current?.Name);
        // The focus is static and would otherwise outlast this test.
        Focus.Set(null);
    }
}
