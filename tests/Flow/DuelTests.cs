using System.Diagnostics;
using System.Globalization;
using CitySim.Core;
using Engine.Assets;
using Engine.Input;
using Veyra.Protocol;
using Veyra.Server.World;

namespace FlowTests;

/// <summary>
/// Two games, each in a process of its own, with slow connections to the server. The test takes minutes, so it is explicit: FlowTests
/// -class FlowTests.DuelTests -explicit only
/// </summary>
public class DuelTests
{
    const int Pistol = 2001, Pistols = 1, Metres = 20, Enough = 15;

    /// <summary>Real seconds for one second of the games, so that two games and a server have enough time on a busy machine.</summary>
    const int Slowness = 2;

    /// <summary>Name of the variable with the folder in which the games exchange files. It is set for the second game only.</summary>
    const string Folder = "DUEL_FOLDER", Server = "DUEL_SERVER";

    /// <summary>
    /// Delay in milliseconds in each direction, which varies by 40, and the time in seconds for which a player behind a wall may still be
    /// hit.
    /// </summary>
    static readonly (int Delay, float Latest)[] lines = [(0, 0.5f), (50, 0.6f), (100, 0.8f)];

    /// <summary>
    /// Nearly all shots that hit the runner on the shooter's screen must count, and the runner must be safe soon after taking cover.
    /// </summary>
    [Fact(Explicit = true)]
    public void Shots_that_hit_on_the_shooters_screen_count()
    {
        if (Environment.GetEnvironmentVariable(Folder) != null)
            return;
        using var server = new NearServer(Slowness);
        using var near = new GoBetween(server.Address);
        using var far = new GoBetween(server.Address);
        PlatformService.Address = near.Address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build())) { IsInRealTime = true, Slowness = Slowness };
        game.GoOnUntil(static () => PlayedGame.IsPlaying);
        var (stand, open, hidden) = FindCourse(server);
        server.Give(item: Pistol);
        server.Teleport(stand);

        var folder = Directory.CreateTempSubdirectory("duel").FullName;
        using var runner = Process.Start(new ProcessStartInfo(Environment.ProcessPath!,
            "-method FlowTests.DuelTests.Runs_and_hides -explicit only -noColor")
            { Environment = { [Folder] = folder, [Server] = far.Address }, RedirectStandardOutput = true })!;
        // Read the other game's output, since a full pipe would block it.
        runner.BeginOutputReadLine();
        try
        {
            game.RestUntil(() => File.Exists(Path.Combine(folder, "ready")), () => "The other game doesn't reach the city.");
            var counted = 0;
            server.Meet(2, (_, citizen) =>
            {
                citizen.Session.Push(SceneCmd.TeleportToPointNtf, citizen.Scene.Teleport(citizen, open));
                citizen.State.WantedStatusInfo!.WantedLevel = 1;
                citizen.Vitals.Changed += harm => counted += harm is { Kind: HarmKind.Shot } ? 1 : 0;
            });
            game.RestUntil(static () => PedManager.PedList.Count == 1, () => "The players don't see each other.");
            NetCmd.SelectCommonWheelSlot(new SelectCommonWheelSlotReq { WheelCfgId = 1, SlotCfgId = Pistols }).Forget();
            game.RestUntil(static () => PlayerManager.Controller!.GunFightComp.HeldGun is { Gun.Magazine.CurrentCount: > 0 });

            var (results, all) = (new List<string>(), (Met: 0, Counted: 0));
            foreach (var (delay, latest) in lines)
                foreach (var sprints in new[] { false, true })
                {
                    near.Delay = far.Delay = delay == 0 ? null : (Slowness * (delay - 40), Slowness * (delay + 40));
                    float[] order = [sprints ? 1 : 0, stand.X, stand.Y, stand.Z, open.X, open.Y, open.Z, hidden.X, hidden.Y, hidden.Z];
                    File.WriteAllText(Path.Combine(folder, "order"),
                        string.Join(' ', order.Select(static number => number.ToString(CultureInfo.InvariantCulture))));
                    game.Run(3);
                    File.Delete(Path.Combine(folder, "hits"));
                    counted = 0;
                    var met = Shoot(game, server, seconds: 60);
                    game.Run(1);
                    var late = File.Exists(Path.Combine(folder, "hits"))
                        ? File.ReadAllLines(Path.Combine(folder, "hits"))
                            .Select(static line => float.Parse(line, CultureInfo.InvariantCulture))
                            .DefaultIfEmpty().Max() : 0;
                    all = (all.Met + met, all.Counted + counted);
                    results.Add($"{delay} ms, {(sprints ? "sprinting" : "running")}: {met} hits, {counted} counted, "
                        + $"the latest {late:0.00} s after the runner was hidden (< {latest})"
                        + (met < 5 || counted < met - 1 || late > latest ? " FAILED" : ""));
                    TestContext.Current.TestOutputHelper?.WriteLine(results[^1]);
                    Console.WriteLine(results[^1]);
                }
            Assert.True(all.Counted >= all.Met * 0.95, $"Only {all.Counted} of {all.Met} hits count.");
            Assert.DoesNotContain(results, static result => result.EndsWith("FAILED", StringComparison.Ordinal));
        }
        finally
        {
            runner.Kill();
            Directory.Delete(folder, recursive: true);
        }
    }

    /// <summary>The second game. Its player runs out into the open and back behind cover, where he rests.</summary>
    [Fact(Explicit = true)]
    public void Runs_and_hides()
    {
        if (Environment.GetEnvironmentVariable(Folder) is not { } folder)
            return;
        PlatformService.Address = Environment.GetEnvironmentVariable(Server)!;
        var game = new PlayedGame(new ContentFolder(Path.Combine(FlowContent.Root, "artifacts/content")))
            { IsInRealTime = true, Slowness = Slowness };
        game.GoOnUntil(static () => PlayedGame.IsPlaying);
        File.WriteAllText(Path.Combine(folder, "ready"), "");
        var (goesOut, restsUntil, hiddenSince, health) = (true, 0.0, double.PositiveInfinity, 100.0);
        float[] order = [];
        for (var frame = 0; Directory.Exists(folder); frame++)
        {
            game.Step();
            var player = PlayerManager.Controller!;
            if (frame % 25 == 0 && File.Exists(Path.Combine(folder, "order")))
                order = [.. File.ReadAllText(Path.Combine(folder, "order")).Split(' ', StringSplitOptions.RemoveEmptyEntries)
                    .Select(static number => float.Parse(number, CultureInfo.InvariantCulture))];
            if (order.Length < 10)
                continue;
            var goal = goesOut ? new Vector3(order[4], order[5], order[6]) : new Vector3(order[7], order[8], order[9]);
            var way = (goal - player.Transform.Position) with { Y = 0 };
            if (way.Length() < 0.7f && Time.Now > restsUntil)
            {
                restsUntil = goesOut ? 0 : Time.Now + 1.5;
                goesOut = !goesOut;
            }
            var turned = Marksman.Aim(player.Transform.Position + way * 10 + Vector3.UnitY * 1.5f).Length() < 40;
            Marksman.Press(Key.W, turned && Time.Now > restsUntil && way.Length() > 0.5f);
            Marksman.Press(Key.LeftShift, order[0] > 0 && turned);

            var eye = new Vector3(order[1], order[2] + 1.5f, order[3]);
            var isSeen = IsSeen(eye, player.Transform.Position);
            hiddenSince = isSeen ? double.PositiveInfinity : Math.Min(hiddenSince, Time.Now);
            var now = DataManager.Player!.GASData!
                .Attributes[Veyra.Config.ConfigConst.GameplayFlag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_CURRENT].CurrentValue;
            if (now < health)
            {
                var hiddenFor = Math.Max(Time.Now - hiddenSince, 0);
                File.AppendAllText(Path.Combine(folder, "hits"), hiddenFor.ToString(CultureInfo.InvariantCulture) + "\n");
            }
            health = now;
        }
    }

    /// <summary>Returns true if the head or a side of the runner can be seen. A lamp post is no cover.</summary>
    static bool IsSeen(Vector3 eye, Vector3 place)
    {
        var side = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, place - eye)) * 0.3f;
        foreach (var part in new[] { Vector3.UnitY * 1.6f, Vector3.UnitY * 1.1f + side, Vector3.UnitY * 1.1f - side })
            if (!LineOfFire.Find(eye, place + part, PedManager.PedList.Values.FirstOrDefault(), out var met) || met.Surface == null)
                return true;
        return false;
    }

    /// <summary>Shoots until there are enough hits. Returns how many shots hit the runner on the shooter's screen.</summary>
    static int Shoot(PlayedGame game, NearServer server, double seconds)
    {
        var (player, ped) = (PlayerManager.Controller!, PedManager.PedList.Values.Single());
        ped.Data!.UpdateData(new PlayerDataUpdate { WantedStatusInfo = new WantedStatusProto { WantedLevel = 1 } });
        var met = 0;
        void Count(BodyPartType part) =>
            met += player.DataForUpload.HitData is { Count: > 0 } hits && hits[^1].TargetEntity == ped.NetId ? 1 : 0;
        EventManager.Subscribe(CombatEvents.HitOthers, Count);
        var (last, speed, push) = (ped.Transform.Position, Vector3.Zero, Vector2.Zero);
        for (var passed = 0.0; passed < seconds && met < Enough; passed += Time.Delta)
        {
            game.Step();
            if (Time.Delta > 0)
                speed = Vector3.Lerp(speed, (ped.Transform.Position - last) / Time.Delta, 0.2f);
            last = ped.Transform.Position;
            // Aim ahead of the runner, since bullets take a moment.
            var error = Marksman.Aim(last + Vector3.UnitY * 1.1f + speed * (Metres / 300f + 0.02f), push);
            push = Vector2.Clamp(push + error * (Time.Delta * 12), new(-60), new(60));
            Marksman.Shoot(error.Length() < 1.5f);
            server.Meet(2, static (_, citizen) => citizen.Vitals.Heal());
            // Stray shots hit passers-by, too. Neither they nor the police may stop the shooter.
            server.Heal();
            MetrovaEvent.SendEvent(CityEvents.StopChase);
        }
        Marksman.Shoot(false);
        EventManager.Unsubscribe(CombatEvents.HitOthers, Count);
        return met;
    }

    /// <summary>Finds a place for the shooter, and two for the runner: one in the open and one behind cover.</summary>
    internal static (Vector3 Stand, Vector3 Open, Vector3 Hidden) FindCourse(NearServer server)
    {
        var found = default((Vector3, Vector3, Vector3));
        server.Meet(1, (_, citizen) =>
        {
            var terrain = citizen.Scene.Terrain;
            foreach (var cover in terrain.Covers.Where(static cover => cover.IsHigh)
                .OrderBy(cover => Vector3.Distance(cover.Place, citizen.Role.Place)))
                foreach (var side in new[] { -7f, 7 })
                {
                    var stand = cover.Place + cover.Towards * Metres;
                    var open = cover.Place + Vector3.Cross(Vector3.UnitY, cover.Towards) * side;
                    var eye = stand + Vector3.UnitY * 1.5f;
                    if (Sees(open) && Sees(Vector3.Lerp(open, cover.Place, 0.4f))
                        && !Sees(cover.Place) && !Sees(cover.Place + Vector3.Normalize(open - cover.Place) * 0.5f)
                        && terrain.TryNearest(stand, out var nearest) && Vector3.Distance(nearest, stand) < 0.4f
                        && terrain.TryFind(open, cover.Place, out var way) && way.Length == 2 && Vector3.Distance(way[0], open) < 0.5f
                        && Vector3.Distance(stand, citizen.Role.Place) > 30)
                    {
                        found = (stand + Vector3.UnitY * 0.2f, open, cover.Place);
                        return;
                    }

                    bool Sees(Vector3 place) =>
                        terrain.IsClear(eye, place + Vector3.UnitY * 1.2f) && terrain.IsClear(eye, place + Vector3.UnitY * 0.5f);
                }
        });
        Assert.NotEqual(default, found);
        return found;
    }
}
