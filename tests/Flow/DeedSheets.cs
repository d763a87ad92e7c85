/*
 * Runs two games against one server and lets them talk through files in a temporary folder. Play
 * starts the same test program again for the second game, which writes "ready" once it has
 * entered, answers each numbered .wish with a .png of the same number, and stops when "end"
 * appears. In the first game TryStreet and TryHome go through the objects: Try brings both players
 * there and runs the steps, Use, Press and GetUp send input through Feed, and Keep collects the
 * two pictures and renews the sheet. Play and Enter must have set the fields server and game
 * before any of these run.
 */
using System.Diagnostics;
using Engine.Assets;
using Engine.Drawing;
using Engine.Input;
using Engine.Physics;
using Engine.Platform;
using PicturesTests.Walking;
using Camera = Engine.Drawing.Camera;

namespace FlowTests;

/// <summary>
/// Takes pictures of what a player does with objects, by keys and by gamepad, against a real server. The upper rows show the player's own
/// game, the lower ones another player's. The sheets are stored in artifacts/deeds. Each takes minutes, so they are explicit: FlowTests
/// -method FlowTests.DeedSheets.At_home_by_keys -explicit only. DEEDS="Bed Crate" limits them to some objects.
/// </summary>
public class DeedSheets
{
    const int Width = 480, Height = 270, Columns = 4;

    /// <summary>Seconds after which the other game shows the same moment.</summary>
    const double Lag = 0.12;

    /// <summary>
    /// Names of the environment variables through which Play hands the server's address and its
    /// folder to the second process.
    /// </summary>
    const string Server = "DEEDS_SERVER", Folder = "DEEDS_FOLDER";

    /// <summary>
    /// Layers that count as blocking the view when Aim looks for a place for the camera.
    /// </summary>
    static readonly int walls = Layers.Mask("Default", "Grounds", "Bridges", "SmallBuildings", "Bricks", "Sundries");

    /// <summary>
    /// Only collected into and never drawn from here: collecting is enough to make the second game
    /// treat the characters in view as drawn.
    /// </summary>
    static readonly FramePacket unseen = new();

    readonly List<Picture> own = [], others = [];
    /// <summary>
    /// The second process creates one as well, but works in the folder that its environment names.
    /// </summary>
    readonly string folder = Directory.CreateTempSubdirectory("deeds").FullName;
    PlayedGame game = null!;
    NearServer server = null!;
    string sheet = "";
    bool hasPad;

    static PlayerController Player => PlayerManager.Controller!;

    static object State => Player.FsmComp.CurrentState!;

    [Fact(Explicit = true)]
    public void In_the_street_by_keys() => Play("street", hasPad: false);

    [Fact(Explicit = true)]
    public void In_the_street_by_gamepad() => Play("street", hasPad: true);

    [Fact(Explicit = true)]
    public void At_home_by_keys() => Play("home", hasPad: false);

    [Fact(Explicit = true)]
    public void At_home_by_gamepad() => Play("home", hasPad: true);

    /// <summary>The second game, which the first one starts.</summary>
    [Fact(Explicit = true)]
    public void Second_game_takes_pictures()
    {
        // Without an address there is no first game to serve, as when someone starts this test by
        // hand, so it ends at once.
        if (Environment.GetEnvironmentVariable(Server) is not { } address)
            return;
        var wishes = Environment.GetEnvironmentVariable(Folder)!;
        PlatformService.Address = address;
        Enter();
        // Written only after Enter, since the first game begins with its objects as soon as it
        // sees this file.
        File.WriteAllText(Path.Combine(wishes, "ready"), "");
        while (!File.Exists(Path.Combine(wishes, "end")))
        {
            // Animations run only for characters that are drawn.
            var shown = PedManager.PedList.Values
                .MinBy(static ped => Vector3.Distance(ped.Transform.Position, Player.Transform.Position))?.Transform
                ?? Player.Transform;
            // The camera has to point at the character before the collecting, or he might not be
            // in view and his animation would stand still.
            Aim(shown);
            Graphics.Collect(unseen);
            game.Step();
            // A wish is left alone until it is Lag old: one written at 10.00 s is answered at
            // 10.12 s or later. Until then, and while a loading screen is up, the loop just keeps
            // the game running.
            if (Directory.GetFiles(wishes, "*.wish").FirstOrDefault() is not { } wish || PlayedGame.IsSeen("canvas-loadingNew")
                || File.GetLastWriteTimeUtc(wish) > DateTime.UtcNow.AddSeconds(-Lag))
                continue;
            // The picture is saved under another name and renamed last, because Keep loads the
            // .png as soon as it exists and would otherwise catch it half written. For 3.wish the
            // names are 3.part.png and then 3.png. Deleting the wish keeps it from being answered
            // twice.
            Shoot(shown).Save(Path.ChangeExtension(wish, ".part.png"));
            File.Delete(wish);
            File.Move(Path.ChangeExtension(wish, ".part.png"), Path.ChangeExtension(wish, ".png"));
        }
    }

    void Play(string where, bool hasPad)
    {
        this.hasPad = hasPad;
        sheet = $"{where}-{(hasPad ? "pad" : "keys")}";
        // The local variable disposes of the server when Play ends, while the field lets the other
        // methods reach it.
        using var running = server = new NearServer();
        PlatformService.Address = server.Address;
        Enter();
        using var watcher = Process.Start(new ProcessStartInfo(Environment.ProcessPath!,
            ["-method", "FlowTests.DeedSheets.Second_game_takes_pictures", "-explicit", "only", "-noColor"])
            { Environment = { [Server] = server.Address, [Folder] = folder }, RedirectStandardOutput = true })!;
        watcher.OutputDataReceived += static (_, line) => Console.WriteLine("  | " + line.Data);
        // The redirected output has to be read all the time, or the second process would block
        // once the pipe is full.
        watcher.BeginOutputReadLine();
        try
        {
            // This game keeps stepping while the other one loads, and the assertion ends the wait
            // if the second process dies before it is ready.
            while (!File.Exists(Path.Combine(folder, "ready")))
            {
                Assert.False(watcher.HasExited, "The second game has ended.");
                game.Step();
            }
            // The pad must be known before the first input. Feed sends its pad events with the
            // same device number 3.
            if (hasPad)
                Devices.Feed(new InputEvent(InputKind.PadAdded) { Device = 3 });
            if (where == "street")
                TryStreet();
            else
                TryHome();
        }
        finally
        {
            // Stands in the finally block so that the second process also ends after a failure. It
            // gets 20 seconds to leave its loop before it is killed.
            File.WriteAllText(Path.Combine(folder, "end"), "");
            if (!watcher.WaitForExit(20_000))
                watcher.Kill();
        }
    }

    /// <summary>
    /// Each block has to leave him able to walk, as the next Try waits for MoveState after its
    /// teleport.
    /// </summary>
    void TryStreet()
    {
        Try("Seat", 0.9f, () =>
        {
            Use(static () => State is AnimationSynchInteractState);
            game.Run(2.5);
            Keep("Seat");
            GetUp();
        });
        Try("Crate", 1.2f, () =>
        {
            Use(static () => UIManager.TryGetPanel<QTEPanel>(PanelEnum.QTE, out _));
            // The crate wants the key held down, so Feed is used instead of Press, which would let
            // go after 0.1 s. The key is released only when he is back in MoveState.
            Feed(Deed.Use, isDown: true);
            game.Run(0.5);
            Keep("Crate");
            game.RestUntil(static () => State is MoveState);
            Feed(Deed.Use, isDown: false);
            game.Run(1);
            Keep("Crate, open");
            // The crate is open now and a second use has no state to wait for, hence the null.
            Use(null);
            game.Run(1);
        });
        Try("PearTree", 1, () =>
        {
            Use(static () => UIManager.TryGetPanel<GatherQtePanel>(PanelEnum.GatherQte, out _));
            game.Run(0.6);
            Keep("PearTree");
            // The moment of the press counts here, so it waits until the mark for an excellent
            // result is on the screen.
            game.RestUntil(static () => PlayedGame.IsSeen("gp-gatherLineExcellent"));
            Press(Deed.Use);
            game.Run(0.7);
            Keep("PearTree, pears");
            game.Run(1.5);
        });
        Switch("ShedDoor", "Lantern");
        Try("DeadTree", 1.1f, () =>
        {
            Use(static () => UIManager.TryGetPanel<QTEPanel>(PanelEnum.QTE, out _));
            Press(Deed.Use);
            game.Run(0.3);
            Keep("DeadTree");
            // Each press takes 0.2 s, so this goes on for about 6 s at most and stops as soon as
            // the tree no longer holds him.
            for (var i = 0; i < 30 && State is NewInteractState; i++)
                Press(Deed.Use);
            game.Run(0.8);
            Keep("DeadTree, felled");
        });
        Try("Container", 1.5f, () =>
        {
            Use(static () => State is HideState);
            game.Run(0.4);
            Keep("Container");
            game.Run(1);
            GetUp();
        });
        Try("Box", 1, () =>
        {
            Use(static () => State is HoldUpState);
            game.Run(0.8);
            Keep("Box");
            Press(Deed.Throw);
            game.Run(0.15);
            Keep("Box, thrown");
            game.Run(1.5);
        });
        Try("CapsuleMachine", 0.9f, () =>
        {
            Use(static () => CameraManager.CurrentMode == CameraMode.Fixed);
            game.Run(0.5);
            Press(Deed.Use);
            // The input stays down while the picture is taken and for 1.5 s after it, and is
            // released before he leaves the machine.
            Feed(Deed.Throw, isDown: true);
            game.Run(0.7);
            Keep("CapsuleMachine", isSeenByHim: true);
            game.Run(1.5);
            Feed(Deed.Throw, isDown: false);
            Press(Deed.Leave);
            game.RestUntil(static () => State is MoveState);
        });
        Try("NoticeBoard", 1, () =>
        {
            Use(static () => UIManager.TryGetPanel<BillboardPanel>(PanelEnum.Billboard, out _));
            game.Run(0.7);
            Keep("NoticeBoard", isSeenByHim: true);
            Press(Deed.Leave);
            game.RestUntil(static () => !UIManager.TryGetPanel<BillboardPanel>(PanelEnum.Billboard, out _));
        });
    }

    void TryHome()
    {
        Switch("ShopDoor", "Television", "Radio", "FloorLamp");
        server.Give(205, 6);
        server.Give(206, 3);
        server.Give(207, 9);
        Try("Workbench", 1.1f, () =>
        {
            Use(static () => PlayedGame.IsSeen("btn-factureSlot"));
            game.Run(0.7);
            Keep("Workbench", isSeenByHim: true);
            game.Press("btn-firstLevelButton");
            game.RestUntil(static () => State is NewInteractState);
            game.Run(0.9);
            Keep("Workbench, at work");
            game.RestUntil(static () => State is MoveState);
        });
        Try("Bed", 0.7f, () =>
        {
            Use(static () => State is AnimationSynchInteractState);
            game.Run(4.5);
            Keep("Bed");
            GetUp();
        });
        // The number is how far he must get from where he sat down before he counts as moved. The
        // sofa needs 0.35. The chair has 0, so any distance will do, but he must also have turned
        // by more than 10 degrees.
        foreach (var (kind, away) in new[] { ("Sofa", 0.35f), ("Chair", 0) })
            Try(kind, 0.9f, () =>
            {
                Use(static () => State is InteractState);
                game.Run(2.5);
                Keep(kind);
                var (seat, turn) = (Player.Transform.Position, Player.Transform.WorldAngles.Y);
                var frames = 0;
                game.RestUntil(() =>
                {
                    // Counts the checks and presses at every 200th, in turns to the left and to
                    // the right: frames is 1 after the first check, which gives Left, 201 gives
                    // Right, and 401 gives Left again. If one side is blocked, the other gets its
                    // try.
                    if (frames++ % 200 == 0)
                        Press(frames % 400 == 1 ? Deed.Left : Deed.Right);
                    return Vector3.Distance(Player.Transform.Position, seat) > away
                        && (away > 0 || MathF.Abs(Angles.Difference(turn, Player.Transform.WorldAngles.Y)) > 10);
                });
                Keep($"{kind}, moving");
                game.Run(2);
                Keep($"{kind}, moved");
                GetUp();
                Keep($"{kind}, up");
            });
        Try("Scales", 1, () =>
        {
            Use(static () => PlayedGame.IsSeen("btn-unlock") || PlayedGame.IsSeen("txt-empty"));
            game.Run(0.7);
            Keep("Scales", isSeenByHim: true);
            Press(Deed.Leave);
            game.RestUntil(static () => !PlayedGame.IsSeen("txt-empty"));
        });
        Try("Telescope", 0.9f, () =>
        {
            Use(static () => CameraManager.CurrentMode == CameraMode.Fixed);
            game.Run(0.5);
            Keep("Telescope", isSeenByHim: true);
            Press(Deed.Leave);
            game.RestUntil(static () => State is MoveState);
        });
        server.Give(201, 3);
        Press(Deed.Bag);
        game.RestUntil(static () => PlayedGame.IsSeen("txtpro-item"), static () => "The bag stays closed.");
        // The last item is the least valuable one: the pears.
        UIManager.RootView.Walk().OfType<MButton>()
            .Last(static button => button.Name == "btn-inventorySlot" && !button.HasClass("empty") && PlayedGame.IsSeen(button)).onClick!();
        game.Run(0.8);
        Keep("Bag", isSeenByHim: true);
        game.Press("btn-drop");
        Press(Deed.Leave);
        game.Run(1.2);
        Keep("Dropped");
        // Fills the bag with 26 different items, two of each, and then eight times with a single
        // one, to see how long a full bag takes to open.
        for (var item = 221; item <= 246; item++)
            server.Give(item, 2);
        for (var i = 0; i < 8; i++)
            server.Give(272);
        // Taken before the press, so the printed time includes the 0.2 s that Press itself runs.
        // In Use the clock starts only after the press.
        var pressed = Time.Now;
        Press(Deed.Bag);
        game.RestUntil(static () => PlayedGame.IsSeen("txtpro-item"));
        Console.WriteLine($"  after {Time.Now - pressed:0.0} s");
        game.Run(0.8);
        Keep("Full bag", isSeenByHim: true);
        Press(Deed.Leave);
    }

    /// <summary>
    /// Such objects put him in no state that could be waited for, so the first picture comes 0.05 s
    /// after the press with goesOn, and the second one a second later shows the result.
    /// </summary>
    void Switch(params ReadOnlySpan<string> kinds)
    {
        foreach (var kind in kinds)
            Try(kind, 1.1f, () =>
            {
                Use(null);
                game.Run(0.05);
                Keep(kind, goesOn: true);
                game.Run(1);
                Keep(kind + ", done");
            });
    }

    /// <summary>Tries one object. A failure is reported, and the other objects are still tried.</summary>
    void Try(string kind, float before, Action act)
    {
        // The names are split at spaces and must match exactly. Without the variable every object
        // is tried.
        if (Environment.GetEnvironmentVariable("DEEDS") is { } wanted && !wanted.Split(' ').Contains(kind))
            return;
        try
        {
            var (entity, place, turn) = server.Find(kind);
            var looking = Angles.ToRotation(new Vector3(0, turn, 0));
            server.Teleport(place + Vector3.Transform(new Vector3(0, 0.1f, before), looking));
            // The limit is measured from the object, not from where he should stand, so it has to
            // be larger than the greatest distance in use, the container's 1.5.
            game.RestUntil(() => Vector3.Distance(Player.Transform.Position, place) < 2.5f && State is MoveState
                && !PlayedGame.IsSeen("canvas-loadingNew"));
            // Sends the second player 2.5 to the side and 4.5 to the front of the object, about
            // 5.1 away from it, so that he is near enough to see the deed without standing at the
            // object.
            server.Meet(2, (_, citizen) => citizen.Session.Push(Veyra.Protocol.SceneCmd.TeleportToPointNtf,
                citizen.Scene.Teleport(citizen, place + Vector3.Transform(new Vector3(2.5f, 0.1f, 4.5f), looking))));
            // For "Seat" any offer with a seat will do, even if its thing isn't the entity that
            // was found. All other kinds must match the entity.
            game.RestUntil(() => Player.PlayerNewInteractComp.Offers.Any(offer =>
                offer.Thing.NetId == entity || offer.Seat != null && kind == "Seat"),
                () => $"{kind} offers nothing.");
            game.Run(1.5);
            act();
        }
        catch (Exception fault)
        {
            Console.WriteLine($"{kind}: {fault.Message}");
            // Shows what was on the screen when it failed, then tries to get him out of it for the
            // next object. If this picture fails too, the exception leaves Try and ends the whole
            // run.
            Keep(kind + " FAILS", isSeenByHim: true);
            Press(Deed.Leave);
            game.Run(2);
        }
    }

    /// <summary>
    /// Waits for one of the hints before pressing, as the key has nothing to act on earlier. With
    /// null it returns right after the press; otherwise it waits for the condition and prints how
    /// long that took.
    /// </summary>
    void Use(Func<bool>? until)
    {
        game.RestUntil(static () => PlayedGame.IsSeen("btn-hint") || PlayedGame.IsSeen("btn-itemHint"));
        game.Run(0.3);
        Press(Deed.Use);
        if (until == null)
            return;
        var pressed = Time.Now;
        game.RestUntil(until, () => $"It leads to the state {State}.");
        Console.WriteLine($"  after {Time.Now - pressed:0.0} s");
    }

    /// <summary>
    /// Holds the walking input until he is on his feet, since the time for getting up differs from
    /// object to object.
    /// </summary>
    void GetUp()
    {
        Feed(Deed.Walk, isDown: true);
        game.RestUntil(static () => State is MoveState);
        Feed(Deed.Walk, isDown: false);
    }

    /// <summary>
    /// The pause after the release keeps two presses in a row apart, so that the second one counts
    /// as new.
    /// </summary>
    void Press(Deed deed)
    {
        Feed(deed, isDown: true);
        game.Run(0.1);
        Feed(deed, isDown: false);
        game.Run(0.1);
    }

    /// <summary>
    /// Turns a deed into the event of the device in use. On the pad, walking, the sides and
    /// throwing are axes, which go to 1 or -1 when down and back to 0 when released; forward is -1
    /// on LeftY. The rest are buttons. The order of the cases matters: the general pad case must
    /// come after the axes, and the last one takes all remaining keys. Bag has no name of its own
    /// in the inner switches and falls to DpadUp or B.
    /// </summary>
    void Feed(Deed deed, bool isDown)
    {
        var amount = isDown ? 1 : 0;
        Devices.Feed((hasPad, deed) switch
        {
            (true, Deed.Walk) => new InputEvent(InputKind.PadAxis, (int)PadAxis.LeftY) { Device = 3, Amount = new Vector2(-amount, 0) },
            (true, Deed.Left or Deed.Right) =>
                new InputEvent(InputKind.PadAxis, (int)PadAxis.LeftX)
                    { Device = 3, Amount = new Vector2(deed == Deed.Left ? -amount : amount, 0) },
            (true, Deed.Throw) =>
                new InputEvent(InputKind.PadAxis, (int)PadAxis.RightTrigger) { Device = 3, Amount = new Vector2(amount, 0) },
            (true, _) => new InputEvent(isDown ? InputKind.PadButtonDown : InputKind.PadButtonUp,
                (int)(deed switch { Deed.Use => PadButton.West, Deed.Leave => PadButton.East, _ => PadButton.DpadUp })) { Device = 3 },
            (_, Deed.Throw) => new InputEvent(isDown ? InputKind.PointerDown : InputKind.PointerUp, (int)MouseButton.Left),
            _ => new InputEvent(isDown ? InputKind.KeyDown : InputKind.KeyUp,
                (int)(deed switch { Deed.Use => Key.F, Deed.Leave => Key.Escape, Deed.Walk => Key.W,
                    Deed.Left => Key.A, Deed.Right => Key.D, _ => Key.B })),
        });
    }

    /// <summary>
    /// Takes a picture in both games. This game waits for the other picture unless <paramref name="goesOn"/> is true, which is for moments
    /// that pass quickly.
    /// </summary>
    void Keep(string what, bool isSeenByHim = false, bool goesOn = false)
    {
        // The own picture comes first, so it shows the very moment of the call. Its count,
        // starting at 1, becomes the number of the wish.
        own.Add(isSeenByHim ? Draw() : Shoot(Player.Transform));
        var wish = Path.Combine(folder, $"{own.Count}.wish");
        var answer = Path.ChangeExtension(wish, ".png");
        // The second game goes by the file's name and time only; the text inside isn't read.
        File.WriteAllText(wish, what);
        Assert.True(SpinWait.SpinUntil(() =>
        {
            // Without goesOn this game stands still until the answer is there. With it the game
            // runs on, so that a short movement isn't frozen halfway while the other game catches
            // up.
            if (goesOn)
                game.Step();
            return File.Exists(answer);
        }, TimeSpan.FromSeconds(60)), "The second game takes no more pictures.");
        others.Add(Picture.Load(answer));
        Console.WriteLine($"{own.Count}: {what}");
        // The sheet is written anew after each picture, so a run that breaks off still leaves what
        // it has.
        Save();
    }

    void Save()
    {
        // Groups of four own pictures are followed by the four from the other game, and gaps are
        // filled with the empty picture. Five moments give 16 cells: own 1 to 4, others 1 to 4,
        // own 5 with three empty ones, others 5 with three empty ones.
        var rows = new List<Picture>();
        var empty = new Picture(Width, Height, new byte[Width * Height * 4]);
        for (var first = 0; first < others.Count; first += Columns)
            foreach (var side in new[] { own, others })
                for (var i = first; i < first + Columns; i++)
                    rows.Add(i < others.Count ? side[i] : empty);
        if (rows.Count > 0)
            Sheet.Of(rows, Columns).Save(Path.Combine(FlowContent.Root, $"artifacts/deeds/{sheet}.png"));
    }

    void Enter()
    {
        // Real time is needed because two processes have to show the same moment, and Lag is
        // measured by the clock.
        game = new PlayedGame(new ContentFolder(FlowContent.Build())) { IsInRealTime = true };
        // The hidden window only provides the OpenGL context. The pictures are drawn off screen at
        // 1280 by 720, the same proportions as the 480 by 270 of the sheet.
        var window = new Window("Deeds", 64, 64, isHidden: true);
        Graphics.DrawWith(new OpenGlDrawer(window.Gl, new Vector2(1280, 720), isOffscreen: true));
        game.GoOnUntil(static () => PlayedGame.IsPlaying);
        game.Run(2);
    }

    /// <summary>Aims the camera at the body from a side where nothing blocks the view.</summary>
    static void Aim(Transform body)
    {
        var chest = body.Position + Vector3.UnitY * 0.9f;
        var eye = chest;
        // Degrees from the body's forward direction, tried in this order. If all of them are
        // blocked, the eye stays at the last one, 180.
        foreach (var side in new[] { 60, -60, 95, -95, 130, -130, 180 })
        {
            var way = Vector3.Transform(new Vector3(0, 0.22f, 1), Angles.ToRotation(new Vector3(0, body.WorldAngles.Y + side, 0)));
            eye = chest + way * 3.3f;
            // The ray starts half a unit away from the chest, and its 3.1 reach slightly beyond
            // the eye, so a wall right behind the camera also rules out a side.
            if (!PhysicsWorld.Ray(chest + way * 0.5f, Vector3.Normalize(way), out _, 3.1f, walls, TriggerRule.Ignore))
                break;
        }
        var camera = Camera.Main!;
        camera.FieldOfView = 42;
        camera.Transform.Position = eye;
        camera.Transform.LookAt(chest);
    }

    /// <summary>
    /// For the view from outside. Keep calls Draw directly for what he sees himself, because Aim
    /// would replace the game's own camera position.
    /// </summary>
    static Picture Shoot(Transform body)
    {
        Aim(body);
        return Draw();
    }

    /// <summary>Draws several frames, since new assets have to load first.</summary>
    static Picture Draw()
    {
        for (var i = 0; i < 6; i++)
            Graphics.DrawFrame();
        return Graphics.Read().Resized(Width, Height);
    }

    enum Deed { Use, Leave, Walk, Left, Right, Throw, Bag }
}
