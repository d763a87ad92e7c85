/*
 * Plays chosen missions against a server in this process and leaves sheets of pictures and a log.
 * Enter starts the game and a listener that turns the server's news into marks and doors, so it
 * has to come first. Begin gets a mission going and Play calls Act once a frame, which reads the
 * first mark and walks, drives or presses F; Deliver does all of this for the pizza job. Mission 6
 * needs a second game in another process, and the two signal each other with the files "ready" and
 * "end" in a shared folder.
 */
using System.Diagnostics;
using Engine.Assets;
using Engine.Drawing;
using Engine.Input;
using Engine.Platform;
using PicturesTests.Walking;
using Veyra.Config;
using Veyra.Protocol;
using Vehicle = Veyra.World.Vehicles.Vehicle;

namespace FlowTests;

/// <summary>
/// Plays missions like a player who sees them for the first time: walks and drives to what is marked, and uses what is offered there. The
/// pictures are stored in artifacts/missions. Each mission takes minutes, so they are explicit: MISSIONS="1 2" FlowTests -method
/// FlowTests.PlayedMissions.Are_played -explicit only. STAGE is the stage at which the last mission begins.
/// </summary>
public class PlayedMissions
{
    /// <summary>
    /// Environment variables through which CallFriend gives the second process the server's address
    /// and the shared folder.
    /// </summary>
    const string Server = "MISSIONS_SERVER", Folder = "MISSIONS_FOLDER";

    /// <summary>Number for the pizza job, which isn't a mission.</summary>
    const int Pizza = 0;

    /// <summary>Seconds between two pictures.</summary>
    const double Look = 6;

    /// <summary>Seconds after which a mission counts as stuck.</summary>
    const double Patience = 280;

    /// <summary>Seconds after which the last mission counts as stuck.</summary>
    const double LongPatience = 480;

    /// <summary>Distance in metres to the mission's ring at which the player begins.</summary>
    const float Start = 18;

    /// <summary>Distance in metres above which the player drives instead of walking.</summary>
    const float Far = 130;

    readonly List<Picture> pictures = [];
    /// <summary>
    /// Replaced whole by each message that has tags. Act goes by the first one only. Entity is 0
    /// where the mark is just a place.
    /// </summary>
    readonly List<(Vector3 Place, ulong Entity, float Width)> marks = [];
    readonly List<Vector3> doors = [];
    PlayedGame game = null!;
    Stroller walker = null!;
    string doing = "";
    double nextPress, looksAt;
    /// <summary>
    /// Begin resets presses, but a retry goes on counting. The number in played keeps a retry's
    /// pictures from overwriting those of the try before.
    /// </summary>
    int presses, played;

    [Fact(Explicit = true)]
    public void Are_played()
    {
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        Enter();
        LookAtMap();
        foreach (var number in (Environment.GetEnvironmentVariable("MISSIONS") ?? "1").Split(' ').Select(int.Parse))
        {
            // A new folder for each mission, so that no "ready" or "end" of an earlier one is
            // found.
            var folder = Directory.CreateTempSubdirectory("missions").FullName;
            using var friend = number == 6 ? CallFriend(server.Address, folder) : null;
            try
            {
                if (number == Pizza)
                    Deliver(server);
                else
                {
                    Begin(server, number);
                    Play(number);
                }
            }
            catch (Exception fault)
            {
                // Told but not thrown on, so that the next missions are still played. A stuck
                // mission shows only in the output.
                Tell($"{number} FAILS: {fault.Message}");
            }
            // Written after a failure too, because the friend plays until this file exists. He
            // then gets up to 20 seconds to save his pictures and end.
            File.WriteAllText(Path.Combine(folder, "end"), "");
            Save($"{number}-{++played}");
            friend?.WaitForExit(20_000);
            Stroller.Rest();
            game.Run(8);
        }
    }

    /// <summary>The second game, for missions that need two players.</summary>
    [Fact(Explicit = true)]
    public void A_friend_plays_along()
    {
        if (Environment.GetEnvironmentVariable(Folder) is not { } folder)
            return;
        PlatformService.Address = Environment.GetEnvironmentVariable(Server)!;
        Enter();
        // Written only once this player is in the city, because CallFriend sends its invitation as
        // soon as it sees the file.
        File.WriteAllText(Path.Combine(folder, "ready"), "");
        var next = 0.0;
        while (!File.Exists(Path.Combine(folder, "end")))
        {
            game.Step();
            // The invitation comes some time after "ready", so this accepts once a second until
            // the team exists.
            if (!TeamManager.IsInTeam && Time.Now > next)
            {
                next = Time.Now + 1;
                NetCmd.TeamAcceptInvite(new TeamAcceptInviteReq { SourceAccount = 1 }).Forget();
            }
            // This player has opened the gate, and now the other one drives.
            if (MissionManager.displayData.goalTip == "#FourHands_Harbour")
                Stroller.Rest();
            else if (MissionManager.curMissionCfg != null)
                Act(6);
            KeepLook("friend");
        }
        Save("friend");
    }

    /// <summary>Takes pictures of what the map says about the first job and the first mission.</summary>
    void LookAtMap()
    {
        const int missions = 8;
        UIManager.Open<MapPanel>().Forget();
        game.Run(1.5);
        foreach (var index in new[] { 0, 1 })
        {
            EventManager.SendEvent(MapEvents.MapSelectType, missions, index, false);
            game.Run(1);
            Keep("map");
        }
        UIManager.Close(PanelEnum.Map).Forget();
        game.Run(1);
    }

    Process CallFriend(string address, string folder)
    {
        var friend = Process.Start(new ProcessStartInfo(Environment.ProcessPath!,
            ["-method", "FlowTests.PlayedMissions.A_friend_plays_along", "-explicit", "only", "-noColor"])
            { Environment = { [Server] = address, [Folder] = folder }, RedirectStandardOutput = true })!;
        friend.OutputDataReceived += static (_, line) => Console.WriteLine("  | " + line.Data);
        // Without a reader, the friend would block as soon as the pipe for his output is full.
        friend.BeginOutputReadLine();
        while (!File.Exists(Path.Combine(folder, "ready")))
        {
            Assert.False(friend.HasExited, "The friend's game has ended.");
            game.Step();
        }
        NetCmd.TeamInvite(new TeamInviteReq { TargetAccount = 2 });
        game.RestUntil(static () => TeamManager.IsInTeam);
        return friend;
    }

    /// <summary>
    /// Returns once the mission runs. A mission with a ring is begun there by hand; one without
    /// begins by a call or is started by the server.
    /// </summary>
    void Begin(NearServer server, int number)
    {
        presses = 0;
        if (!MissionManager.entrancePrefab.TryGetValue(number, out var ring))
        {
            // The first mission begins with a phone call, which comes after two minutes without anything else to do.
            if (number == 1)
                game.Run(125);
            // The last mission would begin only after all others, so let the server start it.
            else
                server.Meet(1, static (running, citizen) => running.Features.Get<Veyra.Server.World.Missions>().Begin(7, citizen,
                    int.Parse(Environment.GetEnvironmentVariable("STAGE") ?? "1")));
            game.RestUntil(() => MissionManager.curMissionId == number && MissionManager.curMissionCfg != null,
                () => "The mission doesn't begin with a call.");
            return;
        }
        var place = ring.Position;
        if (number == 6)
            Bring(server, 2, place, Start + 2);
        Bring(server, 1, place, Start + 1);
        Keep("start");
        game.RestUntil(() => walker.GoTo(place, 1));
        game.RestUntil(static () => PlayedGame.IsSeen("btn-hint"));
        Keep("ring");
        game.Click(Key.E);
        game.RestUntil(static () => PlayedGame.IsSeen("btn-startTask"));
        game.Run(1);
        Keep("entry");
        // Press returns false while the button is missing or disabled, so this repeats until one
        // press has worked.
        game.RestUntil(() => game.Press("btn-startTask"));
        var asked = Time.Now;
        if (number is 2 or 3 or 4 or 5)
        {
            game.RestUntil(static () => CutSceneManager.IsPlaying);
            Tell($"{number} its film begins after {Time.Now - asked:0.00} s");
        }
        game.RestUntil(() => MissionManager.curMissionId == number && MissionManager.curMissionCfg != null,
            () => "The mission doesn't begin.");
    }

    /// <summary>Delivers the pizzas on foot, to the nearest door first.</summary>
    void Deliver(NearServer server)
    {
        var place = ConfigLoader.WorldQuestMap.Values.First().acceptPosition;
        Bring(server, 1, place, Start);
        game.RestUntil(() => walker.GoTo(place, 1));
        game.RestUntil(static () => PlayedGame.IsSeen("btn-hint"));
        Keep("giver");
        game.Click(Key.E);
        game.RestUntil(() => doors.Count > 0);
        var (begun, left, money) = (Time.Now, 0, MoneyManager.GetMoneyInt());
        while (WorldMissionManager.IsInWorldMission)
        {
            game.Step();
            if (doors.Count != left)
                Tell($"pizza {Time.Now - begun,4:0} s  {left = doors.Count} doors left at {Stroller.Here:0}");
            // The job can still be running when no door is left, and MinBy would throw on the
            // empty list. The nearest door is chosen anew in each frame.
            if (CutSceneManager.IsPlaying || doors.Count == 0)
                Stroller.Rest();
            else
                walker.GoTo(doors.MinBy(static door => Vector3.Distance(door, Stroller.Here)), 0.5f, hurries: true);
            KeepLook("pizza");
            Assert.True(Time.Now - begun < Patience, $"The player is stuck at {Stroller.Here:0}, with {string.Join(", ", doors)}.");
        }
        Stroller.Rest();
        game.Run(2);
        Keep("end");
        Tell($"pizza {Time.Now - begun,4:0} s  over, {MoneyManager.GetMoneyInt() - money} earned");
    }

    /// <summary>
    /// Sets a player down the given metres before the place. The server moves him and then tells
    /// his game, so he arrives there only later. For the second account, whose game runs in another
    /// process, this doesn't wait.
    /// </summary>
    void Bring(NearServer server, ulong account, Vector3 place, float metres)
    {
        var from = walker.Before(place, metres);
        server.Meet(account, (_, citizen) =>
            citizen.Session.Push(SceneCmd.TeleportToPointNtf, citizen.Scene.Teleport(citizen, from + Vector3.UnitY * 0.1f)));
        if (account != 1)
            return;
        // The limit is 26 metres, which covers the 18 or 19 asked for. The distance comes first:
        // before the teleport arrives there may be no loading screen yet, and the next wait would
        // end too early.
        game.RestUntil(() => Vector3.Distance(Stroller.Here, place) < Start + 8);
        game.RestUntil(static () => !PlayedGame.IsSeen("canvas-loadingNew"));
        game.Run(2);
    }

    void Play(int number)
    {
        var begun = Time.Now;
        var goal = "";
        // Earnings decide whether the mission was won: with 500 before, 505 counts as failed and
        // is tried again, while 510 counts as won. TryAgain calls Play in turn, so this repeats
        // until a try pays or a wait fails.
        var money = MoneyManager.GetMoneyInt();
        while (MissionManager.curMissionCfg != null)
        {
            game.Step();
            if (MissionManager.displayData.goalTip is { } now && now != goal)
                Tell($"{number} {Time.Now - begun,4:0} s  {goal = now}  at {Stroller.Here:0}, F {presses} times");
            Act(number);
            KeepLook(goal);
            // Counted in game time from the beginning of this try, so a retry has its full time
            // again.
            Assert.True(Time.Now - begun < (number == 7 ? LongPatience : Patience),
                $"The player is stuck at {Stroller.Here:0}, with {string.Join(", ", marks)}.");
        }
        Stroller.Rest();
        game.Run(1.5);
        Keep("end");
        game.Run(2);
        Tell($"{number} {Time.Now - begun,4:0} s  over, {MoneyManager.GetMoneyInt() - money} earned, F {presses} times");
        // The last mission can't be repeated here, since it is open only to players who have completed all others.
        if (MoneyManager.GetMoneyInt() < money + 10 && number != 7)
            TryAgain(number);
    }

    /// <summary>Accepts the offer to repeat a failed mission on the spot.</summary>
    void TryAgain(int number)
    {
        game.RestUntil(static () => PlayedGame.IsSeen("btn-hint") && !PlayedGame.IsSeen("canvas-loadingNew"),
            () => $"{number}: nothing offers to begin again.");
        Tell($"      tries again: {Hints()}");
        Keep("again");
        // The failed try gets a sheet of its own: if mission 2 is played first, that is 2-1.png,
        // and the retry becomes 2-2.png.
        Save($"{number}-{++played}");
        // The player's keys stay disabled until he has arrived.
        game.RestUntil(() =>
        {
            if (MissionManager.curMissionCfg == null && Time.Now > nextPress)
            {
                nextPress = Time.Now + 1;
                game.Click(Key.F);
            }
            return MissionManager.curMissionId == number && MissionManager.curMissionCfg != null;
        }, () => $"{number} doesn't begin again.");
        Play(number);
    }

    /// <summary>Plays one frame: does what the mission's marks ask for.</summary>
    void Act(int number)
    {
        var player = PlayerManager.Controller!;
        var now = $"{player.FsmComp.CurrentState?.GetType().Name} {player.FsmComp.StateId & 0xFFFF} "
            + (player.PlayerGetOnVehicleComp.IsGettingOn ? "gets on" : "");
        if (now != doing)
            Tell($"      {Time.Now:0.0} {doing = now} at {Stroller.Here:0.0}");
        var isGettingIn = player.PlayerGetOnVehicleComp.IsGettingOn || player.FsmComp.CurrentState is GetOnCarState;
        if (isGettingIn || CutSceneManager.IsPlaying || PlayedGame.IsSeen("canvas-loadingNew"))
        {
            Stroller.Rest();
            return;
        }
        // At 14 metres he stands; at 16 he walks towards her, but stops again below 15. If Uma
        // isn't found, the marks decide.
        if (MissionManager.displayData.goalTip is "#WrongBag_Find" or "#WrongBag_Follow" && Find("Uma") is { } uma)
        {
            // Follow Uma without being seen, and not too far behind her.
            if (Vector3.Distance(uma, Stroller.Here) < 15)
                Stroller.Rest();
            else
                walker.GoTo(uma, 12);
            return;
        }
        if (marks.Count == 0)
        {
            if (number == 8 && Stroller.Vehicle == null && FindCar() is { } any)
                GetIn(any);
            else
                Stroller.Rest();
            return;
        }
        // For a plain place, the player on foot looks for a car if it is more than 130 metres
        // away, or 260 in missions 1 and 3, and walks if he finds none. How close he must get
        // depends on the mark's width: with 10 it is 4 metres on foot, and in a vehicle 2.5, since
        // 10 / 2 - 3 is below that minimum.
        var (place, entity, width) = marks[0];
        // A marked vehicle is entered if nobody drives it. If somebody else does, the player
        // follows to within 14 metres and stops. Once he sits in it himself, he rests.
        if (entity != 0 && VehicleManager.TryQuery(entity, out var wanted))
        {
            if (Stroller.Vehicle == wanted || wanted.Driver != null && walker.GoTo(wanted.Transform.Position, 14))
                Stroller.Rest();
            else if (wanted.Driver == null)
                GetIn(wanted);
        }
        else if (entity != 0)
        {
            // The entity may have moved since the message, so its present position goes before the
            // mark's.
            var there = NetObjectManager.Query(entity)?.Transform.Position
                ?? MonsterManager.MonsterMap.GetValueOrDefault(entity)?.Transform.Position ?? place;
            if (Stroller.Vehicle != null ? walker.GoTo(there, 14) : walker.GoTo(there, 1.1f))
                PressNow(Key.F, every: 1.5);
        }
        else if (Stroller.Vehicle == null && Vector3.Distance(place, Stroller.Here) > (number is 1 or 3 ? 2 * Far : Far)
            && FindCar() is { } car)
            GetIn(car);
        else
            walker.GoTo(place, Stroller.Vehicle == null ? Math.Max(width / 2 - 1, 0.7f) : Math.Max(width / 2 - 3, 2.5f), hurries: true);
    }

    /// <summary>
    /// Act calls this each frame until he is getting in. The vehicle's nearest point counts as well
    /// as its position, since he may stand at the side of a long one and still be metres from its
    /// middle.
    /// </summary>
    void GetIn(Vehicle vehicle)
    {
        var place = Stroller.Here;
        if (Vector3.Distance(vehicle.NearestPoint(place), place) < 1.2f || walker.GoTo(vehicle.Transform.Position, 1))
        {
            Stroller.Rest();
            PressNow(Key.F, every: 1.5);
        }
    }

    /// <summary>Returns the nearest parked car that belongs to nobody.</summary>
    static Vehicle? FindCar()
    {
        var near = new List<Vehicle>();
        VehicleManager.GetNearby(Stroller.Here, 60, near);
        return near.Where(static car => car.Driver == null && car.Data?.VehicleOwner == null && car.IsCarVehicle()
            && PlayerManager.Controller!.InteractCompNew.DrivingComp.FindSeat(car, ride: false) != null)
            .MinBy(static car => Vector3.Distance(car.Transform.Position, Stroller.Here));
    }

    /// <summary>
    /// Finds a living character by the configured name. Null sends Act on to the marks.
    /// </summary>
    static Vector3? Find(string neighbour) =>
        MonsterManager.MonsterMap.Values.FirstOrDefault(npc => npc.Alive()?.NpcCreatorCfg?.name == neighbour)?.Transform.Position;

    /// <summary>
    /// Act may call this in every frame, so the waiting time keeps F from being pressed again
    /// before the game has answered. The click and the pause after it already take about 0.6
    /// seconds of game time.
    /// </summary>
    void PressNow(Key key, double every)
    {
        if (Time.Now < nextPress)
            return;
        nextPress = Time.Now + every;
        presses++;
        var before = Hints();
        game.Click(key);
        game.Run(0.4);
        // A full screen means that F has hit something other than what the mission offers. It is
        // closed again so that the player can go on.
        if (!UIManager.HasFullScreen())
            return;
        Tell($"      F opens another screen; there was: {before}");
        Keep("wrong");
        game.Click(Key.Escape);
        game.Run(0.6);
    }

    static string Hints() => string.Join(" | ", UIManager.RootView.Walk().OfType<MButton>()
        .Where(static button => button.Name == "btn-hint")
        .SelectMany(static button => button.Walk().OfType<MLabelPro>()).Select(static label => label.value));

    void Enter()
    {
        // The constructor sets a drawer that draws nothing, so the real one has to be set after
        // it. The hidden window only lends its OpenGL context; pictures are drawn at 1280 by 720
        // whatever its size.
        game = new PlayedGame(new ContentFolder(FlowContent.Build())) { IsInRealTime = true };
        var window = new Window("Missions", 64, 64, isHidden: true);
        Graphics.DrawWith(new OpenGlDrawer(window.Gl, new Vector2(1280, 720), isOffscreen: true));
        game.GoOnUntil(static () => PlayedGame.IsPlaying);
        walker = new Stroller();
        new EventListener().Listen(SceneCmd.UpdateUserData, news =>
        {
            if (news.WorldQuestInfo?.QuestInfo?.QuestInfo?.Pizza is { } pizza)
            {
                doors.Clear();
                doors.AddRange(pizza.PizzaPositionList.Where(static door => !door.IsArrived)
                    .Select(static door => ConfigLoader.DeliverPizzaPositionMap[door.CfgId].position));
            }
            if (news.TagData is not { } tags)
                return;
            // False sorts before true, so marks of MapType.World come first and the others keep
            // the server's order. News without tags returns above and leaves the old marks.
            marks.Clear();
            foreach (var tag in tags.TagInfoList.OrderBy(static tag => tag.MapType != MapType.World))
                marks.Add((tag.Pos.ToVec3(), tag.EntityId, tag.Scale));
        });
        game.Run(4);
    }

    void KeepLook(string what)
    {
        // Since looksAt begins at 0, the first call takes a picture, and the next follows at least
        // 6 seconds of game time later.
        if (Time.Now < looksAt)
            return;
        looksAt = Time.Now + Look;
        Keep(what);
    }

    /// <summary>Takes a picture. Draws several frames, since new assets have to load first.</summary>
    void Keep(string what)
    {
        for (var i = 0; i < 3; i++)
            Graphics.DrawFrame();
        pictures.Add(Graphics.Read().Resized(640, 360));
        Console.WriteLine($"    {pictures.Count}: {what} {Stroller.Here:0}");
    }

    static void Tell(string what) => Console.WriteLine(what);

    void Save(string name)
    {
        // Without pictures no file is written. Clearing the list at the end leaves the next sheet
        // only its own pictures.
        if (pictures.Count == 0)
            return;
        var folder = Path.Combine(FlowContent.Root, "artifacts/missions");
        Directory.CreateDirectory(folder);
        Sheet.Of(pictures, 4).Save(Path.Combine(folder, $"{name}.png"));
        pictures.Clear();
    }
}
