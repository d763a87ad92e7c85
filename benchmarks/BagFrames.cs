/*
 * Measures how the inventory panel copes with a full bag. Run opens the scene and the HUD, fills
 * the backpack with 40 cells, and then opens the panel, lets it settle for 60 frames and calls
 * Average twice: once with nothing changing and once with updates. The printed cost is the
 * difference of the two, so whatever an idle frame costs cancels out. News builds both the first
 * message and the later ones.
 */
using System.Diagnostics;
using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Veyra.Config;
using Veyra.Protocol;

/// <summary>
/// Times a full bag without drawing: how long it takes to open, and what a frame costs while ten items change each second.
/// </summary>
static class BagFrames
{
    const int Cells = 40, Changes = 10;
    const double Frame = 1 / 60d;

    internal static void Run()
    {
        Graphics.DrawWith(new NullDrawer { ScreenSize = new Vector2(1920, 1080) });
        Tags.AddFrom(typeof(MButton).Assembly);
        OpenGround.Open();
        GameLoop.Current.Render += Roots.Update;
        ConfigBuilder.BuildCommonColor();
        OpenGround.WaitFor(PicturesTests.Walking.PlayHud.Open());
        // Item ids are reused in turn when fewer than 40 match, but at least one must match,
        // because the index is a remainder of the array's length.
        var items = ConfigLoader.ItemBaseMap.Keys.Where(static id => id is > 200 and < 300).ToArray();
        StoreManager.Backpack.Op.UpdateFromNetData(News(true,
            [.. Enumerable.Range(0, Cells).Select(cell => (cell, items[cell % items.Length], 3))]));
        // Two rounds, since the first one includes the compilation of the code.
        for (var round = 0; round < 2; round++)
        {
            var start = Stopwatch.GetTimestamp();
            OpenGround.WaitFor(UIManager.Open<InventoryPanel>());
            OpenGround.Step(Frame);
            var opened = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            OpenGround.Measure(60, Frame);
            var still = Average(static _ => { });
            var changing = Average(frame =>
            {
                // True in frames 0, 6, 12 and so on, which is ten times in 60 frames. The count 2
                // + frame % 5 then runs through 2, 3, 4, 5, 6, so each update differs from the one
                // before.
                if (frame % (60 / Changes) == 0)
                    StoreManager.Backpack.Op.UpdateFromNetData(News(false, (7, items[7 % items.Length], 2 + frame % 5)));
            });
            if (round > 0)
                Console.WriteLine($"A bag with {Cells} things opens in {opened:0} ms (< 100); {Changes} changes a second cost "
                    + $"{changing - still:0.00} ms a frame (< 1)");
            // Closing the panel makes the next round time an opening again.
            OpenGround.WaitFor(UIManager.Close(PanelEnum.Inventory));
        }
    }

    /// <summary>Returns the average milliseconds of a frame, including frames in which something changes.</summary>
    static double Average(Action<int> eachFrame)
    {
        const int frames = 600;
        var start = Stopwatch.GetTimestamp();
        for (var frame = 0; frame < frames; frame++)
        {
            eachFrame(frame);
            OpenGround.Step(Frame);
        }
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds / frames;
    }

    static BackpackProto News(bool isFull, params (int Cell, int Item, int Count)[] cells)
    {
        var news = new BackpackProto { MaxSize = Cells, IsFull = isFull, CurrentSize = 20 };
        foreach (var (cell, item, count) in cells)
            news.BackCellList.Add(new BackpackCellProto
                { CellIndex = cell, ItemInfo = new ItemProto { Item = new NormalItemProto { PropId = item, Quantity = count } } });
        return news;
    }
}
