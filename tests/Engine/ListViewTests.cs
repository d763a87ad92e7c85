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
        Assert.InRange(made, 10, 14);

        foreach (var offset in new[] { 100, 5000, 123456, 499500 })
        {
            list.ScrollView.Offset = new(0, offset);
            stage.Step();
            var first = Enumerable.Min(list.Content.Children.Cast<Label>().Where(row => row.Resolved.Display == Display.Flex)
                .Select(row => int.Parse(row.Text)));
            Assert.InRange(first, offset / 50 - 1, offset / 50);
        }
        Assert.InRange(made, 10, 16);
    }
}
