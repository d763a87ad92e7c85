/*
 * Steers the game through whole matches by simulated input, and records times, falls, loot and
 * sheets of pictures. Enter starts the game and Begin a match; then a loop steps the game while a
 * Driver or Rob gives the input, and GoThroughPages leads back to the city. These methods share
 * the server, the game, the name of the sheet and the clocks, so Enter has to come first. Through
 * server.Meet they read the server's world, for example to find cases, guards and paths, and
 * sometimes change it. The process that plays the friend leaves the server field null, so its path
 * must not reach such calls.
 */
using System.Diagnostics;
using System.Globalization;
using CitySim.Core;
using Engine.Assets;
using Engine.Drawing;
using Engine.Input;
using Engine.Interface;
using Engine.Platform;
using PicturesTests.Walking;
using Veyra.Config;
using Veyra.Protocol;
using Veyra.Server.World;

namespace FlowTests;

/// <summary>
/// Plays whole matches against a real server, by keys and mouse: races, deliveries and loot runs. The pictures are stored in
/// artifacts/matches, and the log has the results. Each match takes minutes, so they are explicit: FlowTests -method
/// FlowTests.MatchGames.Drives -explicit only. MATCH=11 limits them to one match.
/// </summary>
public class MatchGames
{
    /// <summary>Name of the variable with the folder in which the two games exchange files. It is set for the second game only.</summary>
    const string Folder = "MATCH_FOLDER", Address = "MATCH_SERVER";

    /// <summary>
    /// Each picture is scaled to Width by Height before it joins the sheet. StoreScene is the scene
    /// in which Look also logs health and alarm.
    /// </summary>
    const int Width = 640, Height = 360, Columns = 4, Pistols = 1, StoreScene = 9;

    /// <summary>
    /// Real seconds for one second of the two games that play against each other, so that both have enough time on a busy machine.
    /// </summary>
    const int Slowness = 2;

    /// <summary>Seconds between two pictures.</summary>
    const double Pause = 15;

    readonly List<Picture> pictures = [];
    /// <summary>
    /// By role: how many goals are reached, and for the next one its place, the milliseconds left
    /// now, those left when it became the next, and the run's time at that moment. TellProgress can
    /// thus describe a goal after it has been passed.
    /// </summary>
    readonly Dictionary<ulong, (int Count, Vector3 Where, long Left, long Limit, double Since)> progress = [];
    NearServer server = null!;
    PlayedGame game = null!;
    string name = "";
    /// <summary>
    /// Both are game times: begun is when play started, and drawn is when the last picture was
    /// taken. While drawn is double.MaxValue, Look takes none, because the difference is negative.
    /// </summary>
    double begun, drawn;

    static PlayerController Player => PlayerManager.Controller!;

    /// <summary>
    /// MATCH=12 gives only 12, no MATCH gives all three, and a number outside the list gives
    /// nothing to play.
    /// </summary>
    static IEnumerable<int> Tracks => new[] { 11, 12, 13 }.Where(static match => Match is 0 || match == Match);

    /// <summary>
    /// A missing or unreadable value counts as 1. The invariant culture makes 0.8 mean the same on
    /// machines that write a decimal comma.
    /// </summary>
    static float Courage =>
        float.TryParse(Environment.GetEnvironmentVariable("COURAGE"), CultureInfo.InvariantCulture, out var share) ? share : 1;

    /// <summary>
    /// Zero, also for a missing or unreadable value, means no limit.
    /// </summary>
    static int Match => int.TryParse(Environment.GetEnvironmentVariable("MATCH"), out var one) ? one : 0;

    [Fact(Explicit = true)]
    public void Drives()
    {
        // Enter has stored the server in the field as well; this variable only ends it with the
        // test.
        using var running = Enter();
        foreach (var match in Tracks)
            Drive(match);
    }

    /// <summary>Two games in real time play against each other. Both must show the same ranking at the end.</summary>
    [Fact(Explicit = true)]
    public void Drives_against_a_friend()
    {
        // The server is slowed by the same factor as the two games. Neither game gets it as
        // Beside, so both run in real time and none of them sets the pace for the other.
        using var running = server = new NearServer(Slowness);
        var folder = Directory.CreateTempSubdirectory("match").FullName;
        Enter(server.Address);
        // Starts this same test program again with Friend_drives only. The two variables tell it
        // where to exchange files and which server to join.
        using var friend = Process.Start(new ProcessStartInfo(Environment.ProcessPath!,
            "-method FlowTests.MatchGames.Friend_drives -explicit only -noColor")
            { Environment = { [Folder] = folder, [Address] = server.Address }, RedirectStandardOutput = true })!;
        // Redirected output has to be read continuously, because a full pipe would block the other
        // game.
        friend.OutputDataReceived += static (_, line) => Console.WriteLine("  | " + line.Data);
        friend.BeginOutputReadLine();
        try
        {
            // The games keep in step by files: "ready" says that the friend is in the city, a file
            // named after the match lets the friend begin it, and one ending in "-read" holds the
            // ranking that the friend saw.
            game.RestUntil(() => File.Exists(Path.Combine(folder, "ready")), static () => "The other game doesn't reach the city.");
            foreach (var match in Tracks)
            {
                File.WriteAllText(Path.Combine(folder, $"{match}"), "");
                var own = Drive(match);
                // The own game goes on while it waits, so that the friend can finish the match.
                game.RestUntil(() => File.Exists(Path.Combine(folder, $"{match}-read")));
                Assert.Contains("2", own);
                Assert.Equal(own, File.ReadAllText(Path.Combine(folder, $"{match}-read")));
            }
        }
        finally
        {
            // This also runs after a failed assertion. Without it the second process would go on
            // stepping for as long as the folder exists.
            friend.Kill();
            Directory.Delete(folder, recursive: true);
        }
    }

    /// <summary>The second game, whose driver is as good as the first.</summary>
    [Fact(Explicit = true)]
    public void Friend_drives()
    {
        // Without the folder this isn't the second game, so the test ends at once.
        if (Environment.GetEnvironmentVariable(Folder) is not { } folder)
            return;
        Enter(Environment.GetEnvironmentVariable(Address)!);
        File.WriteAllText(Path.Combine(folder, "ready"), "");
        foreach (var match in Tracks)
        {
            // Steps instead of sleeping, so that the game goes on while it waits for the signal.
            while (!File.Exists(Path.Combine(folder, $"{match}")))
                game.Step();
            var read = Drive(match, "-friend");
            // The text is written under another name and then renamed, so the first game, which
            // only checks that the file exists, can't read half a ranking.
            File.WriteAllText(Path.Combine(folder, $"{match}-read.new"), read);
            File.Move(Path.Combine(folder, $"{match}-read.new"), Path.Combine(folder, $"{match}-read"));
        }
        // Keeps this player in the game after the last match, until the first game kills the
        // process or deletes the folder.
        while (Directory.Exists(folder))
            game.Step();
    }

    /// <summary>The races that take place in the city's traffic.</summary>
    [Fact(Explicit = true)]
    public void Drives_in_traffic()
    {
        using var running = Enter();
        foreach (var mission in new[] { 21, 22 }.Where(static mission => Match is 0 || mission == Match))
        {
            (name, drawn) = ($"{mission}", double.MaxValue);
            pictures.Clear();
            // The server moves the citizen next to the start of the mission, and pushes the
            // message that tells the client. The seconds after it give the client time to arrive.
            server.Meet(1, (all, citizen) => citizen.Session.Push(SceneCmd.TeleportToPointNtf,
                citizen.Scene.Teleport(citizen, all.Tables.Missions.All[mission].main.activatePos)));
            game.Run(4);
            server.Meet(1, (all, citizen) => all.Features.Get<Missions>().Begin(mission, citizen));
            game.Run(3);
            Draw();
            GetIn();
            game.RestUntil(static () => Stroller.Vehicle != null && !InputManager.IsOff);
            // The clock starts only when the player sits in a vehicle and input is accepted, so
            // the logged time excludes the preparations.
            begun = drawn = Time.Now;
            var driver = new Driver(Courage) { Lane = 3 };
            // The mission's configuration becomes null when the mission ends; 600 seconds is the
            // limit for a driver who never arrives.
            while (MissionManager.curMissionCfg != null && Time.Now - begun < 600)
            {
                game.Step();
                Look();
                driver.Drive();
                TellProgress();
                // The test is about the track, so the police must not stop the driver.
                server.Heal();
                MetrovaEvent.SendEvent(CityEvents.StopChase);
                // A player in MoveState is put back into the car. The remainder lets this happen
                // only just after each multiple of three seconds: 6.01 passes, 6.03 doesn't.
                if (Player.FsmComp.CurrentState is MoveState && Time.Now % 3 < 0.02)
                    GetIn();
            }
            Driver.Rest();
            Note($"{mission} is over after {Time.Now - begun:0} s, with {driver.Falls} falls, "
                + $"the player has {MoneyManager.GetMoneyInt()} yuan");
            game.Run(1.5);
            Draw();
            game.Run(10);
        }
    }

    /// <summary>
    /// Seats the player on the server, in the first seat of the first unit under "Cars" in the run.
    /// Nothing happens if there is no run or no such vehicle, so it can be called again.
    /// </summary>
    void GetIn() => server.Meet(1, static (all, citizen) =>
        (all.Features.Get<Runs>().Of(citizen.Role.Id)?.Units("Cars").FirstOrDefault() as Veyra.Server.World.Vehicle)
        ?.Seats[0].Take(citizen));

    /// <summary>Drives to the end of a match and goes through the pages with the results. Returns the text of the ranking.</summary>
    string Drive(int match, string who = "")
    {
        Begin(match, "btn-start", PanelEnum.RentVehicle);
        // This has to follow Begin, which resets the name to the bare number. The friend's sheet
        // for match 11 becomes 11-friend from here on.
        name += who + (Courage < 1 ? $"-{Courage}" : "");
        game.RestUntil(static () => Stroller.Vehicle != null && !InputManager.IsOff);
        begun = drawn = Time.Now;
        var driver = new Driver(Courage);
        // Either the banner at the finish or the page for a failed match ends the drive, and
        // otherwise the limit of 600 seconds.
        while (!IsOpen(PanelEnum.FinishBanner) && !IsOpen(PanelEnum.DungeonFailed) && Time.Now - begun < 600)
        {
            game.Step();
            Look();
            driver.Drive();
            // TellProgress needs the server field, which is null in the friend's process.
            if (who == "")
                TellProgress();
        }
        Driver.Rest();
        Note($"{match} is over after {Time.Now - begun:0} s, with {driver.Falls} falls");
        // Stays empty if no page has a ranking. If several have one, the last page read counts.
        var read = "";
        GoThroughPages([(PanelEnum.FinishBanner, ""), (PanelEnum.AchieveRanking, ""),
            (PanelEnum.IndividualSettlement, "btn-nextStep"), (PanelEnum.ScoreBoard, "btn-continue")], page =>
        {
            // Labels come in two classes with different properties for their text, so both are
            // gathered. Hidden ones are left out of the log.
            var words = string.Join(" | ",
                page.Walk().OfType<MLabelPro>().Where(static label => PlayedGame.IsSeen(label)).Select(static label => label.value)
                .Concat(page.Walk().OfType<MLabel>().Where(static label => PlayedGame.IsSeen(label)).Select(static label => label.Text)));
            Note($"  {words}");
            if (page.Find("gp-rankBoards") is { } ranking)
                read = string.Join(" | ", ranking.Walk().OfType<MLabel>().Select(static label => label.Text));
        });
        return read;
    }

    /// <summary>Logs each gate or door that a player has reached or missed: the time it took and the time that was left.</summary>
    void TellProgress() => server.Meet(1, (all, citizen) =>
    {
        // Matches only a run with exactly one stage that has at least one goal, and follows the
        // first goal; other runs are ignored.
        if (all.Features.Get<Runs>().Of(citizen.Role.Id) is not { Stages: [{ Goals: [var goal, ..] }] } run)
            return;
        foreach (var player in run.Players)
        {
            // A goal without a time limit gives null, which is stored as 0 and leaves the limit
            // out of the log.
            var (count, left) = (goal.CountOf(player), goal.LeftOf(player) ?? 0);
            if (progress.TryGetValue(player.Role, out var last) && last.Count == count)
            {
                // Nothing new is reached: only the time left is refreshed, so that its last value
                // before the next goal is still known when the count changes.
                progress[player.Role] = last with { Left = left };
                continue;
            }
            if (count > 0)
                Note($"    {player.Name}: {count} at {last.Where:0} after {run.Time - last.Since:0.0} s"
                    + (last.Limit > 0 ? $", {last.Left / 1000.0:0.0} s left of {last.Limit / 1000.0:0}" : ""));
            // The time left at this moment is also the limit for the new goal. If 20000 is stored
            // here and Left has sunk to 4500 when the count next rises, the log says 4.5 s left of
            // 20.
            progress[player.Role] = (count, goal.MarksOf(player).FirstOrDefault().Place, left, left, run.Time);
        }
    });

    [Fact(Explicit = true)]
    public void Runs()
    {
        using var running = Enter();
        server.Meet(1, static (all, citizen) =>
        {
            all.Features.Get<Levels>().Add(citizen, 4000);
            all.Features.Get<Ledger>().Earn(citizen, 900_00);
        });
        // TIMES=3 plays each chosen match three times in a row: 1, 1, 1, 2, 2, 2 and so on. A
        // missing or unreadable value means once.
        var times = int.TryParse(Environment.GetEnvironmentVariable("TIMES"), out var count) ? count : 1;
        foreach (var match in new[] { 1, 2, 3 }.Where(static match => Match is 0 || match == Match)
            .SelectMany(match => Enumerable.Repeat(match, times)))
        {
            // New players have no gun, and can do without one only on the first level.
            if (match > 1 || Environment.GetEnvironmentVariable("ARMED") != null)
                server.Give(item: 2001);
            game.Run(1);
            Begin(match, "btn-confirm", PanelEnum.Config);
            // The stage alone isn't enough, because keys would be lost while input is off.
            game.RestUntil(static () => Run.Stage == PlayStage.Going && !InputManager.IsOff);
            begun = drawn = Time.Now;
            // The answer isn't awaited; the second that follows gives the weapon time to be in
            // hand before Rob starts.
            NetCmd.SelectCommonWheelSlot(new SelectCommonWheelSlotReq { WheelCfgId = 1, SlotCfgId = Pistols }).Forget();
            game.Run(1);
            Rob(match);
            // Taken before the wait for the result page, so that the wait doesn't count.
            var took = Time.Now - begun;
            game.RestUntil(static () => IsOpen(PanelEnum.GameResult), static () =>
                $"No result is shown; it is {Veyra.Play.Matches.TouchGoldManager.SelfTreasurePlayer?.SettleResult}, "
                + $"dead: {DataManager.Player?.BaseStatus?.IsDead}, loading: {IsOpen(PanelEnum.LoadingNew)}, "
                + $"the player's state is {Player.FsmComp.CurrentState}, the scene {SceneManager.UniverseType}.");
            Note($"{match} is over after {took:0} s; won: {Veyra.Play.Matches.TouchGoldManager.SettleData.IsWin}, "
                + $"worth {Veyra.Play.Matches.TouchGoldManager.SettleData.RewardList.Sum(Veyra.Play.Matches.TouchGoldManager.ValueOf)}");
            // Success and defeat have different pages. Both are listed, since only pages that are
            // open get a press.
            GoThroughPages([(PanelEnum.GameResult, "btn-checkout"), (PanelEnum.GameResultSuccess, "btn-close"),
                (PanelEnum.GameResultDefeat, "btn-continue"), (PanelEnum.ScoreBoard, "btn-continue")]);
        }
    }

    static TreasureHuntProto Run => Veyra.Play.Matches.TouchGoldManager.CurData;

    /// <summary>
    /// Also true when there is no own player in the match data, so that the loops end when the
    /// match is gone.
    /// </summary>
    static bool IsOver => Veyra.Play.Matches.TouchGoldManager.SelfTreasurePlayer is not { SettleResult: PlaySettleResult.None };

    NearServer Enter()
    {
        server = new NearServer();
        Enter(server.Address, server);
        return server;
    }

    /// <summary>Starts the game. It runs in real time unless a server beside it follows its time.</summary>
    void Enter(string address, NearServer? beside = null)
    {
        // The address has to be known before the game starts to connect.
        PlatformService.Address = address;
        game = new PlayedGame(new ContentFolder(Path.Combine(FlowContent.Root, "artifacts/content")))
            { Beside = beside, IsInRealTime = beside == null, Slowness = Slowness };
        // The window is never shown; it only supplies the OpenGL context. Frames are drawn
        // offscreen in 1280 by 720 and shrunk later by Draw.
        var window = new Window("Matches", 64, 64, isHidden: true);
        Graphics.DrawWith(new OpenGlDrawer(window.Gl, new Vector2(1280, 720), isOffscreen: true));
        game.GoOnUntil(static () => PlayedGame.IsPlaying);
        game.Run(2);
    }

    /// <summary>
    /// Starts a match from the city, waits for the given panel, presses the button on it, and
    /// returns when the match is loaded and can be played. Matches with a waiting scene pass
    /// through that hall first and also accept other players.
    /// </summary>
    void Begin(int match, string button, PanelEnum before)
    {
        (name, drawn) = ($"{match}", double.MaxValue);
        pictures.Clear();
        var hasHall = ConfigLoader.DungeonMap[match].waitSceneId > 0;
        StoreManager.MatchInfo.Op.Start(match, takesOthers: hasHall).Forget();
        if (hasHall)
        {
            game.RestUntil(static () => SceneManager.UniverseType == SceneTypeEnumProto.Match
                && PlayedGame.IsSeen("txt-modeIntro") && !IsOpen(PanelEnum.LoadingNew));
            game.Run(0.5);
            Draw();
        }
        // The message about the found match may still be open together with the panel, so the
        // press waits until it has gone.
        game.RestUntil(() => IsOpen(before) && !IsOpen(PanelEnum.MatchSuccessful));
        game.Run(1);
        Draw();
        // Measured from the press, so the log shows how long loading took without the time in the
        // hall.
        var started = Time.Now;
        Assert.True(game.Press(button));
        game.RestUntil(static () => SceneManager.UniverseType == SceneTypeEnumProto.Dungeon
            && PlayedGame.IsPlaying && !IsOpen(PanelEnum.LoadingNew));
        Note($"{match} was there after {Time.Now - started:0.0} s");
    }

    /// <summary>
    /// Presses through the pages after a match until the player is back in the city. An empty
    /// button name stands for the Enter key, and read, if given, gets the root of each page before
    /// it is left.
    /// </summary>
    void GoThroughPages((PanelEnum Page, string Button)[] pages, Action<Element>? read = null)
    {
        // The limit of 60 seconds ends the presses when a page doesn't react; the wait for the
        // city below still has to be met.
        for (var end = Time.Now + 60; SceneManager.UniverseType != SceneTypeEnumProto.City && Time.Now < end;)
        {
            game.Run(2);
            foreach (var (page, button) in pages)
                if (IsOpen(page))
                {
                    Draw();
                    if (read != null && UIManager.TryGetPanel<UIPanel>(page, out var open))
                        read(open!.RootElement!);
                    if (button != "")
                        game.Press(button);
                    else
                        game.Click(Key.Enter);
                    // One page in each round, the first open one in the list: the press may open
                    // or close others, so all are looked up again two seconds later.
                    break;
                }
        }
        game.RestUntil(static () => SceneManager.UniverseType == SceneTypeEnumProto.City
            && PlayedGame.IsPlaying && !IsOpen(PanelEnum.LoadingNew));
        game.Run(2);
        Draw();
    }

    /// <summary>
    /// Opens cases on each floor, those far from guards first, until the player carries enough and has the key. Then uses the locker and
    /// goes up.
    /// </summary>
    void Rob(int match)
    {
        // A case goes in before it is tried, so one that can't be reached or opened isn't chosen
        // again and again.
        var tried = new HashSet<ulong>();
        for (var floor = 0; floor < 3 && !IsOver; floor++)
        {
            // Stops when the whole goal is reached, or when this floor's share is reached and the
            // next floor is open. With a goal of 3000, floor 0 needs 1000 and the key, floor 1
            // needs 2000 and the key, and 3000 is enough anywhere.
            while (!IsOver && !IsLate && !IsRich(2) && !(IsRich(floor) && IsNextOpen))
            {
                if (Nearest(thing => thing.Kind.DropGroup > 0 && !tried.Contains(thing.Entity)
                    && !thing.Has(ConfigConst.GameplayFlag.ENTITY_ITEM_STATE_OPENED), 40) is not var (entity, place, turn))
                    break;
                tried.Add(entity);
                if (IsLoud)
                    PullSwitch();
                // The point lies 1.05 in front of the case: the offset along Z is turned by the
                // case's own angle, so that the player faces it from the side where it opens.
                Walk(place + Vector3.Transform(new Vector3(0, 0, 1.05f), Angles.ToRotation(new Vector3(0, turn, 0))), 0.5f);
                Use(entity);
                for (var end = Time.Now + 3; !IsOpen(PanelEnum.QTE) && Time.Now < end && !IsOver;)
                    Step();
                game.Run(0.2);
                // The key stays down until the player is back in MoveState, which means that
                // opening has ended, or until six seconds have passed. It is released in both
                // cases.
                Devices.Feed(new InputEvent(InputKind.KeyDown, (int)Key.F));
                for (var end = Time.Now + 6; Player.FsmComp.CurrentState is not MoveState && Time.Now < end && !IsOver;)
                    Step();
                Devices.Feed(new InputEvent(InputKind.KeyUp, (int)Key.F));
                // Some cases ask for many presses.
                for (var presses = 0; presses < 40 && IsOpen(PanelEnum.QTE) && !IsOver; presses++)
                    game.Click(Key.F);
                // A page that is still open after 40 presses would block the walk, so it is
                // closed.
                if (IsOpen(PanelEnum.QTE))
                    game.Click(Key.Escape);
                game.Run(0.6);
                // Loot that is taken is no longer found, so each round gets the next nearest
                // piece. The limit of six ends the loop if a piece can't be taken.
                for (var takes = 0; takes < 6 && Nearest(static thing => thing.Item > 0, 3) is var (loot, lies, _); takes++)
                {
                    Walk(lies, 0.9f);
                    Use(loot);
                    game.Run(0.4);
                }
            }
            if (!IsOver && Nearest(static thing => thing.Kind.Name == "Locker", 40) is var (locker, at, facing))
            {
                Walk(at + Vector3.Transform(new Vector3(0, 0, 1.15f), Angles.ToRotation(new Vector3(0, facing, 0))), 0.5f);
                Use(locker);
                game.Run(1.5);
                Draw();
                game.Press("btn-submitAll");
                game.Run(1);
                // The page may still be open after the loot is handed in, and has to be closed
                // before the player can walk.
                if (IsOpen(PanelEnum.LootLocker))
                    game.Click(Key.Escape);
                game.Run(1);
            }
            Note($"{match}, floor {floor + 1}: {Run.TotalRewardValue} safe, {Health:0} left, "
                + $"alarm {Run.EmemyInfo?.NowNum}, {Time.Now - begun:0} s");
            if (IsOver)
                return;
            RideUp();
            // Floors lie side by side along X, 64 apart, so a position beyond 180 is the fourth
            // place, the roof.
            if (Player.Transform.Position.X > 180)
                break;
        }
        // The match is decided by the server, so after the walk to this spot on the roof the loop
        // waits up to 15 seconds for a result.
        Walk(new Vector3(194.4f, 0, -2), 0.6f);
        for (var end = Time.Now + 15; !IsOver && Time.Now < end;)
            Step();
    }

    static double Health =>
        DataManager.Player!.GASData!.Attributes[ConfigConst.GameplayFlag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_CURRENT].CurrentValue;

    /// <summary>Returns true if the loot is enough for this floor, at a third of the goal for each.</summary>
    static bool IsRich(int floor) => Run.TotalRewardValue + StoreManager.Backpack.Data.Items.Values
        .Where(static item => item.ItemBase?.itemFlags.Contains(ConfigConst.GameplayFlag.ENTITY_ITEM_TREASURE) == true)
        .Sum(static item => MuiUtil.GetItemPriceFromTable(item.CfgId) * item.Amount)
        >= (Veyra.Play.Matches.TouchGoldManager.Rules?.goalPriceValue ?? 0) * (floor + 1) / 3;

    /// <summary>True if it is time to go up to the roof.</summary>
    bool IsLate => Time.Now - begun > Veyra.Play.Matches.TouchGoldManager.Rules!.playTime - 90;

    /// <summary>True if the alarm is about to bring more guards.</summary>
    static bool IsLoud => Run.EmemyInfo is { } alarm && alarm.NowNum >= alarm.MaxNum * 0.8;

    /// <summary>True if a case has contained the key to the next floor.</summary>
    static bool IsNextOpen => Run.FloorList.Find(static floor =>
        floor.FloorId == Veyra.Play.Matches.TouchGoldManager.SelfTreasurePlayer!.NowFloorId + 1) is { UnlockRole: not 0 };

    /// <summary>
    /// Takes the lift to the next floor or the roof: walks in, turns to the door, opens the panel
    /// with F, chooses a button and waits for the arrival. It returns without a ride if the panel
    /// doesn't open, and Rob then goes on with its next round.
    /// </summary>
    void RideUp()
    {
        // Lifts stop while the alarm is full, and guards may wait on the next floor.
        if (IsLoud)
            PullSwitch();
        var lift = ConfigLoader.TreasureFloorMap[Veyra.Play.Matches.TouchGoldManager.SelfTreasurePlayer!.NowFloorId].transferLocation;
        Walk(lift, 0.8f);
        Walk(lift + Vector3.UnitZ * 1.3f, 0.4f);
        // Look at the lift's door.
        for (var end = Time.Now + 0.8; Time.Now < end; Step())
            Marksman.Press(Key.W, Math.Abs(Marksman.Aim(lift + new Vector3(0, 1.5f, 6)).X) < 10);
        // The loop may end with the key down, and the player would walk on while the panel opens.
        Marksman.Press(Key.W, false);
        for (var tries = 0; tries < 6 && !IsOver && !IsOpen(PanelEnum.InteractionHintLift); tries++)
        {
            game.Click(Key.F);
            game.Run(0.8);
        }
        if (!UIManager.TryGetPanel<Veyra.Play.Matches.InteractionHintLiftPanel>(PanelEnum.InteractionHintLift, out var panel))
            return;
        game.Run(0.5);
        Draw();
        var from = Player.Transform.Position.X;
        // Go to the roof if there is enough loot or no other floor is open.
        var next = IsNextOpen && !IsRich(2) && !IsLate;
        // The buttons run from the roof down. With four of them, a player on floor 1 gets index 4
        // - 1 - 1 = 2, the floor above, and index 0 is the roof.
        var buttons = panel!.View.itemHintContainerScrollView.Walk().OfType<MButton>().ToArray();
        buttons[next ? buttons.Length - 1 - Veyra.Play.Matches.TouchGoldManager.SelfTreasurePlayer!.NowFloorId : 0].onClick?.Invoke();
        game.Run(0.5);
        game.Press("btn-confirm");
        // Only the ride to another floor moves the player by 30 along X, since floors are 64
        // apart.
        for (var end = Time.Now + 12; Math.Abs(Player.Transform.Position.X - from) < 30 && Time.Now < end;)
            Step();
        game.Run(1);
    }

    /// <summary>
    /// Opens the nearest fuse box that is still closed, which lowers the alarm. Does nothing if
    /// there is none within 40 metres on this floor.
    /// </summary>
    void PullSwitch()
    {
        if (Nearest(static thing => thing.Kind.Name == "FuseBox"
            && !thing.Has(ConfigConst.GameplayFlag.ENTITY_ITEM_STATE_OPENED), 40) is not var (box, hangs, ahead))
            return;
        Walk(hangs + Vector3.Transform(new Vector3(0, 0, 1), Angles.ToRotation(new Vector3(0, ahead, 0))), 0.5f);
        Use(box);
        game.Run(1);
        Note($"The player has pulled the switch: alarm {Run.EmemyInfo?.NowNum}, {Health:0} left");
    }

    /// <summary>
    /// Waits up to four seconds until the client offers an interaction with this object, and takes
    /// it. It ends early if the object disappears or the match is over.
    /// </summary>
    void Use(ulong thing)
    {
        var before = Time.Now;
        for (var end = Time.Now + 4; Time.Now < end && !IsOver && NetObjectManager.TryQuery(thing, out _);)
        {
            // Without a match the default offer has no Thing, so the pattern rejects it.
            if (Player.PlayerNewInteractComp.Offers.FirstOrDefault(offer => offer.Thing.NetId == thing) is { Thing: not null } offer)
            {
                Player.PlayerNewInteractComp.Take(offer);
                game.Run(0.5);
                return;
            }
            Step();
        }
        // Tells a wait that ran out from one that ended early because the object had gone or the
        // match was over; only the first is worth a note.
        if (Time.Now - before > 3.9)
        {
            var what = NetObjectManager.TryQuery(thing, out var there) ? $"{there.Object.Name} at {there.Transform.Position}" : "gone";
            Note($"Nothing is offered at {Player.Transform.Position}: {Player.FsmComp.CurrentState}, "
                + $"busy: {Player.PlayerNewInteractComp.IsBusy}, the object is {what}.");
        }
    }

    (ulong Entity, Vector3 Place, float Turn)? Nearest(Func<Thing, bool> suits, float metres = 30)
    {
        (ulong, Vector3, float)? found = null;
        server.Meet(1, (_, citizen) =>
        {
            // Things on other floors may be within reach too, so the number of the floor is
            // compared: X = 130 gives 2.03 and thus floor 2. A guard within 10 metres makes a
            // thing count as 12 farther, so a free case at 15 is preferred to a guarded one at 5.
            var floor = MathF.Round(citizen.Role.Place.X / 64);
            if (citizen.Scene.Entities.Near<Thing>(citizen.Role.Place, metres)
                .Where(thing => MathF.Round(thing.Place.X / 64) == floor && suits(thing))
                .MinBy(thing => Vector3.Distance(thing.Place, citizen.Role.Place) + (IsGuarded(citizen, thing) ? 12 : 0)) is { } thing)
                found = (thing.Entity, thing.Place, thing.State.Transform!.Rotate!.Y);
        });
        // Null if nothing suits; callers take that as the end of their search.
        return found;

        static bool IsGuarded(Veyra.Server.World.Citizen citizen, Thing thing) =>
            citizen.Scene.Entities.Near<Veyra.Server.World.Npc>(thing.Place, 10).Any(static npc => !npc.Vitals.IsDead);
    }

    /// <summary>Walks to a place, around obstacles. Shoots back at guards on the way.</summary>
    void Walk(Vector3 to, float near)
    {
        Vector3[] way = [];
        // The zero makes the first round ask for a path at once.
        var (asked, end) = (0.0, Time.Now + 45);
        var (last, still, aside) = (Player.Transform.Position, Time.Now, Key.A);
        // Height is left out of the distance, since a target may lie above or below the player's
        // feet.
        while (!IsOver && Time.Now < end && ((Player.Transform.Position - to) with { Y = 0 }).Length() is var left && left > near)
        {
            // Fight has already stepped the game when it returns true, so skipping the rest can't
            // stop the time.
            if (Fight())
                continue;
            // The path is renewed every 0.7 seconds, because a fight or a detour may have moved
            // the player away from it.
            if (Time.Now - asked > 0.7)
            {
                asked = Time.Now;
                var place = Player.Transform.Position;
                // The place in front of a case may be closer to it than the paths that people take.
                server.Meet(1, (_, citizen) =>
                {
                    // Both ends are moved to the nearest point that the terrain knows, as the
                    // search needs points on its paths.
                    var ground = citizen.Scene.Terrain;
                    if (ground.TryNearest(place, out var from) && ground.TryNearest(to, out var goal))
                        ground.TryFind(from, goal, out way);
                });
            }
            // Corners closer than 0.35 count as passed. If none is left, or there is no path, the
            // player heads straight for the target.
            var next = way.FirstOrDefault(corner => ((corner - Player.Transform.Position) with { Y = 0 }).Length() > 0.35f, to);
            // The aim is 1.5 above the player's own height, which keeps the camera level on
            // slopes. The key is pressed only when the view is less than 30 degrees off, so that
            // the player doesn't walk in a wrong direction while turning.
            var isAhead = Math.Abs(Marksman.Aim(next with { Y = Player.Transform.Position.Y + 1.5f }).X) < 30;
            // An interruption may have swallowed the key, so press it again from time to time.
            Marksman.Press(Key.W, isAhead && Time.Now % 1.5 > 0.04);
            Step();
            // Turning, or moving more than 0.3, restarts the clock. Only a player who faces the
            // way and still hasn't got that far in 1.5 seconds counts as stuck.
            if (!isAhead || Vector3.Distance(last, Player.Transform.Position) > 0.3f)
                (last, still) = (Player.Transform.Position, Time.Now);
            else if (Time.Now - still > 1.5)
            {
                // Step back from the corner that is in the way, and pass it on the other side each time.
                Marksman.Press(Key.W, false);
                foreach (var key in new[] { Key.S, aside })
                {
                    Marksman.Press(key, true);
                    for (var until = Time.Now + 0.5; Time.Now < until;)
                        Step();
                    Marksman.Press(key, false);
                }
                (still, aside) = (Time.Now, aside == Key.A ? Key.D : Key.A);
            }
        }
        Marksman.Press(Key.W, false);
        game.Run(0.2);
        // A walk that runs out of time isn't a failure; the caller goes on from where the player
        // stands.
        if (Time.Now >= end)
            Note($"The player doesn't get from {Player.Transform.Position} to {to} by {string.Join(" ", way)}: "
                + $"{Player.FsmComp.CurrentState}, {string.Join(" ", InputManager.CurrentModeNames)}.");
    }

    /// <summary>
    /// Fights the nearest guard. Returns false if there is none. Ignores guards who haven't noticed the player, and those behind cover.
    /// </summary>
    bool Fight()
    {
        // Without a gun the fight goes by fists, with the same meaning of the result.
        if (Player.GunFightComp.HeldGun is not { } gun)
            return Box();
        Veyra.Server.World.Npc? foe = null;
        // A guard counts if alive, within 16 metres and in clear view, and if it has a foe or is
        // closer than 5. Heights of 1.5 and 1.3 keep low things from blocking the view.
        server.Meet(1, (_, citizen) => foe = citizen.Scene.Entities.Near<Veyra.Server.World.Npc>(citizen.Role.Place, 16)
            .Where(npc => !npc.Vitals.IsDead
                && (npc.Mind is Veyra.Server.World.Recruit { Foe: not null } || Vector3.Distance(npc.Place, citizen.Role.Place) < 5)
                && citizen.Scene.Terrain.IsClear(citizen.Role.Place + Vector3.UnitY * 1.5f, npc.Place + Vector3.UnitY * 1.3f))
            .OrderBy(npc => Vector3.Distance(npc.Place, citizen.Role.Place))
            .FirstOrDefault(static npc => npc.State.AnimStateInfo is not { MonsterState: NpcState.Shelter, IsAim: false }));
        // The player stands still to shoot. If there is no foe, Walk presses the key again in the
        // same round.
        Marksman.Press(Key.W, false);
        if (foe == null)
        {
            // Ends the attack and the aim that may be left from the guard who was just fought.
            InputManager.InputEvent.SendEvent(InputEventId.Attack, false);
            InputManager.InputEvent.SendEvent(InputEventId.Aim, false);
            // Reloads between fights when less than half is left: with a capacity of 12, at 5
            // rounds or fewer. The gun must be idle, so that a running reload isn't asked for
            // again.
            if (gun.Gun.Magazine is var rounds && rounds.CurrentCount < rounds.Capacity / 2
                && Player.GunFightComp.CurrentSubState == GunFightComp.SubState.Idle)
                game.Click(Key.R);
            return false;
        }
        // Fires only while the aim misses by less than 2 degrees, and keeps turning towards the
        // guard otherwise.
        Marksman.Shoot(Marksman.Aim(foe.Place + Vector3.UnitY * 1.2f).Length() < 2);
        Step();
        return true;
    }

    /// <summary>Fights without a gun: waits until a guard is close enough, and strikes.</summary>
    bool Box()
    {
        Vector3? foe = null;
        // The cast to a nullable place makes an empty result null; a plain Vector3 would give the
        // origin, which looks like a guard's place.
        server.Meet(1, (_, citizen) => foe = citizen.Scene.Entities.Near<Veyra.Server.World.Npc>(citizen.Role.Place, 2.5f)
            .Where(static npc => !npc.Vitals.IsDead).OrderBy(npc => Vector3.Distance(npc.Place, citizen.Role.Place))
            .Select(static npc => (Vector3?)npc.Place).FirstOrDefault());
        if (foe is not { } at)
            return false;
        Marksman.Aim(at + Vector3.UnitY);
        // Walks up to the guard until 1.1 metres away, then stands and strikes.
        Marksman.Press(Key.W, Vector3.Distance(at, Player.Transform.Position) > 1.1f);
        if (Player.HoldComp.Current != null)
            NetCmd.ChangeNowHandhold(new ChangeNowHandholdReq { HandholdCellIndex = -1 });
        // Press and release fall into separate steps, so that each call makes a new strike.
        InputManager.InputEvent.SendEvent(InputEventId.Attack, true);
        Step();
        InputManager.InputEvent.SendEvent(InputEventId.Attack, false);
        Step();
        return true;
    }

    /// <summary>
    /// The loops of a loot run use this instead of game.Step, so that pictures and notes go on at
    /// their regular pace.
    /// </summary>
    void Step()
    {
        game.Step();
        Look();
    }

    void Look()
    {
        // At most one picture in each Pause. Draw sets the clock, so a picture taken for another
        // reason also delays the next one.
        if (Time.Now - drawn <= Pause)
            return;
        if (SceneManager.MainSceneCfgId == StoreScene)
            Note($"  {Time.Now - begun:0} s: {Health:0} left, alarm {Run.EmemyInfo?.NowNum}, at {Player.Transform.Position:0}");
        Draw();
    }

    void Draw()
    {
        drawn = Time.Now;
        for (var i = 0; i < 3; i++)
            Graphics.DrawFrame();
        pictures.Add(Graphics.Read().Resized(Width, Height));
        // The whole sheet is written again with each picture, so the file is complete up to the
        // last one even if the match is broken off.
        Sheet.Of(pictures, Columns).Save(Path.Combine(FlowContent.Root, $"artifacts/matches/{name}.png"));
    }

    static void Note(string what) => Console.WriteLine(what);

    /// <summary>
    /// A panel may exist without being shown, so finding it isn't enough.
    /// </summary>
    static bool IsOpen(PanelEnum panel) => UIManager.TryGetPanel<UIPanel>(panel, out var open) && open!.isOpen;
}
