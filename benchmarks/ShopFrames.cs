/*
 * Measures the shop counter, a shelf of models and the phone inside the opened game, with a drawer
 * that draws nothing. Run prepares the interface and the configuration once, and then goes through
 * the three timings twice. Counter and shelf share the list of goods in StoreManager, which Fill
 * replaces each time. Each timing takes a baseline of ordinary frames and closes or destroys what
 * it opened, so that the next one starts without it.
 */
using System.Diagnostics;
using System.Numerics;
using Engine;
using Engine.Drawing;
using Engine.Interface;
using PicturesTests.Walking;
using Veyra.Base.Authored;
using Veyra.Config;

/// <summary>Times a counter with 300 goods, a shelf with 40 models, and the phone, without drawing.</summary>
static class ShopFrames
{
    const int Goods = 300, Models = 40;

    internal static void Run()
    {
        Graphics.DrawWith(new NullDrawer { ScreenSize = new Vector2(1920, 1080) });
        Tags.AddFrom(typeof(MButton).Assembly);
        OpenGround.Open();
        // Has the interface updated whenever the loop renders, so its cost is part of the frames
        // that are stepped below.
        GameLoop.Current.Render += Roots.Update;
        ConfigBuilder.BuildCommonColor();
        OpenGround.WaitFor(FlagData.Init());
        OpenGround.WaitFor(PlayHud.Open());
        OpenGround.WaitFor(MuiPhoneTool.CreateInstance());
        // Two rounds, since the first one includes the compilation of the code.
        for (var round = 0; round < 2; round++)
        {
            TimeCounter(round > 0);
            TimeShelf(round > 0);
            TimePhone(round > 0);
        }
    }

    static void Fill(int count)
    {
        // Takes the goods of one pool and repeats them until the count is reached; the index i
        // still tells the copies apart. The pool must not be empty, or the remainder would divide
        // by zero.
        var rows = ConfigLoader.ShopGoodMap.Values.Where(static row => row.randomPoolId == 33).ToArray();
        StoreManager.Shop.Data.ShopGoodList.Clear();
        for (var i = 0; i < count; i++)
            StoreManager.Shop.Data.ShopGoodList.Add(new ShopGoodData(i, rows[i % rows.Length]));
    }

    static void TimeCounter(bool isShown)
    {
        Fill(Goods);
        var start = Stopwatch.GetTimestamp();
        var opening = UIManager.Open<SupplyStorePanel>(showPanel: false);
        OpenGround.WaitFor(opening);
        opening.Result!.RootElement!.IsShown = true;
        opening.Result.ShowGoods();
        MGridViewPro? grid = null;
        // The grid may not be there right after opening, so frames are stepped until it is found.
        // They belong to the opening time, as does the one frame after it.
        while (grid == null)
        {
            OpenGround.Step();
            grid = opening.Result.RootElement.Find<MGridViewPro>("grid-consumable");
        }
        OpenGround.Step();
        var open = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        var still = OpenGround.Measure(300);
        var offset = 0f;
        // Moves on by 40 each frame and starts over at 4000, so 300 frames pass through the list
        // three times. Subtracting the frames at rest leaves the cost of scrolling.
        var scrolled = OpenGround.Measure(300, eachFrame: () => grid.ScrollView.Offset = new Vector2(0, offset = (offset + 40) % 4000));
        if (isShown)
            Console.WriteLine($"A counter with {Goods} goods opens in {open:0} ms (< 150), and scrolls at "
                + $"{scrolled.Time - still.Time:0.00} ms a frame (< 1)");
        OpenGround.WaitFor(UIManager.Close(PanelEnum.SupplyStore));
    }

    static void TimeShelf(bool isShown)
    {
        Fill(Models);
        var thing = new Engine.SceneObject("shelf");
        // Puts the 40 places in five rows of eight.
        for (var i = 0; i < Models; i++)
            new Engine.SceneObject("place", thing.Transform).Add<ItemDisplay>().Transform.LocalPosition = new Vector3(i % 8, i / 8, 0);
        var shelf = new Shelf(thing.Add<NetObject>());
        var usual = OpenGround.Measure(100).Time;
        var filling = shelf.Fill(StoreManager.Shop.Data.ShopGoodList);
        var slowest = 0.0;
        // Steps frame by frame while the shelf is filled and keeps the longest one, since a single
        // hitch would vanish in an average.
        while (!filling.IsCompleted)
            slowest = Math.Max(slowest, OpenGround.Step());
        // The task is already complete, so this does not wait; it throws the exception if filling
        // has failed.
        filling.GetAwaiter().GetResult();
        if (isShown)
            Console.WriteLine($"A shelf with {Models} models makes a frame {slowest - usual:0.0} ms longer at most (< 4)");
        thing.Destroy();
    }

    static void TimePhone(bool isShown)
    {
        const double frame = 1 / 60d;
        var before = OpenGround.Measure(300, frame).Time;
        var opening = MuiPhoneTool.TryOpenPhone();
        // The opening is timed by the game's clock, not by a stopwatch: with frames of 1/60 s,
        // 0.45 s are 27 frames.
        var start = Time.Now;
        var slowest = 0.0;
        while (!opening.IsCompleted)
            slowest = Math.Max(slowest, OpenGround.Step(frame));
        var taken = Time.Now - start;
        // Lets 60 frames pass unmeasured, so that what follows the opening does not count as rest.
        OpenGround.Measure(60, frame);
        var atRest = OpenGround.Measure(300, frame);
        if (isShown)
            Console.WriteLine($"The phone is out after {taken:0.00} s (0.45), no frame took longer than {slowest:0.0} ms; at rest it costs "
                + $"{atRest.Time - before:0.00} ms (< 0.5), {atRest.Bytes} bytes");
        OpenGround.WaitFor(MuiPhoneTool.TryClosePhone());
    }
}
