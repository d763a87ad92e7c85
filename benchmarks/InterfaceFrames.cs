/*
 * Builds typical screens with a drawer that draws nothing and times how long the interface takes
 * to update them. Run opens the content, registers the tags and sets the drawer before it makes
 * any layout. It times the opening of a screen twice, then four scenes at two screen sizes. Each
 * scene opens a root, fills it, hands Measure one small change to repeat in every frame, and hides
 * the root again so that it doesn't burden the next scene.
 */
using System.Diagnostics;
using System.Numerics;
using Engine.Assets;
using Engine.Drawing;
using Engine.Interface;

/// <summary>Times the interface without drawing. Results are the best of many, in milliseconds.</summary>
static class InterfaceFrames
{
    public static void Run()
    {
        AssetStore.Open("Content", new ContentFolder(ContentFolder.Built));
        Tags.AddFrom(typeof(Veyra.Base.Interface.MButton).Assembly);
        Graphics.DrawWith(new NullDrawer { ScreenSize = new Vector2(1280, 720) });
        var start = Stopwatch.GetTimestamp();
        // Prepared before the first screen, so that this work is reported by itself and not within
        // the first opening.
        Font.Default.Prepare();
        Console.WriteLine($"Fonts, on another thread: {Stopwatch.GetElapsedTime(start).TotalMilliseconds:0} ms");
        ShowOpening("First screen of all");
        // The difference from the line before is what only the first opening pays, such as
        // compiling the code.
        ShowOpening("The same again");
        foreach (var size in new[] { new Vector2(1280, 720), new Vector2(1920, 1080) })
        {
            Graphics.DrawWith(new NullDrawer { ScreenSize = size });
            Console.WriteLine($"{size.X} x {size.Y}");
            ShowHud();
            ShowPlates();
            ShowLayout();
            ShowList();
        }
    }

    /// <summary>
    /// The clock starts after Open, so the time covers getting the layout, making its elements and
    /// one update, but not the common style sheet.
    /// </summary>
    static void ShowOpening(string name)
    {
        var root = Open();
        var start = Stopwatch.GetTimestamp();
        root.Add(Layouts.Get("UI/Group_PC/Loading/Loading.uxml").Make());
        Roots.Update();
        Console.WriteLine($"{name}: {Stopwatch.GetElapsedTime(start).TotalMilliseconds:0.0} ms");
        Roots.Hide(root);
    }

    static void ShowHud()
    {
        var root = Open();
        var labels = new List<Label>();
        // Each of the 100 plates has a label and an empty element, which makes 300. Ten stand in a
        // row: number 57 is at 7 * 180 = 1260 and 5 * 100 = 500. On the smaller screen the last
        // two columns and rows start outside.
        for (var i = 0; i < 100; i++)
        {
            var plate = new Element();
            plate.AddClass("plate-hud");
            var label = new Label { Text = $"生命 {i}" };
            plate.Add(label);
            plate.Add(new Element());
            root.Add(plate);
            plate.Style.Position = Position.Absolute;
            plate.Style.Left = i % 10 * 180;
            plate.Style.Top = i / 10 * 100;
            plate.Style.Width = 160;
            plate.Style.Height = 80;
            labels.Add(label);
        }
        var number = 0;
        // Changes every fifth label. The number of a label rises by 20 from frame to frame, modulo
        // 997, so its text differs each time and no update finds an unchanged one.
        Measure("HUD of 300, 20 new texts", () =>
        {
            for (var i = 0; i < 20; i++)
                labels[i * 5].Text = $"生命 {number++ % 997}";
        });
        // The offset runs through 0 to 8 and the opacity through 0 to 6/7, so both differ from the
        // frame before.
        Measure("HUD of 300, 20 moved and faded", () =>
        {
            number++;
            for (var i = 0; i < 20; i++)
            {
                labels[i * 5].Style.Translate = new Vector2(number % 9, 0);
                labels[i * 5].Style.Opacity = number % 7 / 7f;
            }
        });
        // The empty change shows what an update costs by itself, as a base for the two results
        // above.
        Measure("HUD of 300, nothing changes", () => { });
        Roots.Hide(root);
    }

    static void ShowPlates()
    {
        var root = Open();
        var labels = new List<Label>();
        for (var i = 0; i < 200; i++)
        {
            var label = new Label();
            root.Add(label);
            label.Style.Position = Position.Absolute;
            label.Style.Left = i % 10 * 180;
            label.Style.Top = i / 10 * 50;
            labels.Add(label);
        }
        var number = 0;
        // Each label's number rises by 200 a frame, so every text is new in every frame.
        Measure("200 changed labels", () =>
        {
            foreach (var label in labels)
                label.Text = $"Player {number++ % 99_991}";
        });
        Roots.Hide(root);
    }

    static void ShowLayout()
    {
        var root = Open();
        // Ends up as the last label, "99 x 8". The 100 rows and their 900 labels make up the 1,000
        // elements.
        Label? one = null;
        for (var i = 0; i < 100; i++)
        {
            var row = new Element();
            row.Style.FlexDirection = FlexDirection.Row;
            root.Add(row);
            for (var j = 0; j < 9; j++)
                row.Add(one = new Label { Text = $"{i} x {j}" });
        }
        var number = 0;
        // The height runs through 20 to 28, so that each frame brings a real change to the layout.
        Measure("Layout of 1,000 after one change", () => one!.Style.Height = number++ % 9 + 20);
        Measure("Styles of 1,000 after a class of their top", () => root.SetClass("odd", number++ % 2 == 0));
        Roots.Hide(root);
    }

    static void ShowList()
    {
        var root = Open();
        var list = new ListView
            { RowHeight = 40, MakeItem = () => new Label(), BindItem = (row, index) => ((Label)row).Text = $"第 {index} 行" };
        list.Style.Width = 600;
        list.Style.Height = 1000;
        list.ItemsSource = Enumerable.Range(0, 10000).ToArray();
        root.Add(list);
        var offset = 0f;
        // A row is 40 high, so each frame moves the list by one row of about 25 in view. The 600
        // frames scroll 24,000 and never reach the wrap at 300,000.
        Measure("List of 10,000, scrolled by a row", () => list.ScrollView.Offset = new Vector2(0, offset = (offset + 40) % 300000));
        Roots.Hide(root);
    }

    /// <summary>
    /// The caller has to hide the root when it is done, or later calls of Roots.Update would still
    /// include it.
    /// </summary>
    static Root Open()
    {
        var root = new Root();
        root.AddSheet(Layouts.Sheet("UI/Common.css"));
        Roots.Show(root);
        return root;
    }

    /// <summary>
    /// Prints the best time of 600 frames but the bytes of the last one only, since early frames
    /// also allocate what is kept for later. Collect runs after both readings, so neither its time
    /// nor its memory counts.
    /// </summary>
    static void Measure(string name, Action change)
    {
        const int frames = 600;
        var packet = new FramePacket();
        var best = double.MaxValue;
        var bytes = 0L;
        for (var i = 0; i < frames; i++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            var start = Stopwatch.GetTimestamp();
            change();
            Roots.Update();
            var time = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            bytes = GC.GetAllocatedBytesForCurrentThread() - before;
            best = Math.Min(best, time);
            Graphics.Collect(packet);
        }
        Console.WriteLine($"  {name}: {best:0.000} ms, {bytes} bytes");
    }
}
