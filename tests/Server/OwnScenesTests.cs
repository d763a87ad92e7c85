/*
 * Tests how private scenes are opened, kept apart, ended and freed, with a clock that the tests
 * turn by hand. Some steps reach into the server's universe directly, others go through clients
 * that log in, and the checks mostly look at what these clients are told. The server isn't stepped
 * from here, so Until polls for states that no message announces.
 */
using System.Runtime.CompilerServices;
using Veyra.Config;
using Veyra.Protocol;
using Veyra.Server;
using Veyra.Server.World;

namespace ServerTests;

/// <summary>Many players with a private scene of the same kind each.</summary>
public sealed class OwnScenesTests : IAsyncLifetime
{
    const int Room = 2, Saloon = 7;

    static readonly Vector3 parking = new(3, 0, 3);

    readonly TurningClock clock = new();
    readonly string folder = Directory.CreateTempSubdirectory("veyra-server").FullName;
    GameServer server = null!;

    public async ValueTask InitializeAsync()
    {
        VehicleTests.WriteKinds(Path.Combine(folder, VehicleBase.GetFileName()), "City/Vehicles/Saloon.prefab");
        server = await GameServer.Start(new ServerOptions(folder) { GamePort = 0, WebPort = 0, Clock = clock, PackageFolder = folder });
    }

    public async ValueTask DisposeAsync()
    {
        await server.DisposeAsync();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public async Task Players_see_only_their_own_private_scene_and_ended_scenes_are_freed()
    {
        // Eight owners are real players. The other 192 are just the ids 1000 to 1191, for which
        // nobody logs in.
        const int owners = 200, visitors = 8;
        var players = new List<(Player Player, ulong Role, EnterSceneRes Street)>();
        for (var i = 0; i < visitors; i++)
        {
            var player = await Player.Login(server, $"player {i}");
            var role = await player.Create($"Visitor{i}");
            players.Add((player, role, await player.EnterCity(role)));
        }
        // The players come first, so scenes[i] belongs to players[i], which the OnVehicle requests
        // below rely on.
        var scenes = OpenAll([.. players.Select(static player => player.Role),
            .. Enumerable.Range(1000, owners - visitors).Select(static owner => (ulong)owner)]);
        Assert.Equal(owners, scenes.DistinctBy(static scene => scene.Unique).Count());
        foreach (var (player, role, _) in players)
            Send(player, new(Room, role));
        foreach (var (player, role, _) in players)
        {
            var (own, car, _, _) = scenes.Find(scene => scene.Owner == role);
            var room = await player.HearWhereTo();
            Assert.Equal((Room, own), (room.SceneCfgId, room.SceneUnique));
            await player.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
            // Frames of the street may still be waiting in the channel, hence the check of the
            // scene.
            var seen = await player.Wait(frame => frame.SceneUnique == own && frame.Vehicles.Count > 0);
            // Only the player's own car may appear, though 199 other rooms have one at the same
            // place.
            Assert.Equal((car, 1), (seen.Vehicles[0].EntityId, seen.Vehicles.Count));
            Assert.Single((await player.Ask(LogicCmd.GetAllScenePlayerInfo, new GetAllPlayerInfoReq())).PlayerInfo);
        }
        // One player sits in her car when the scenes end; another one has logged out, but her seat is still reserved.
        await players[0].Player.Ask(SceneCmd.OnVehicle, new OnVehicleReq { VehicleEntity = scenes[0].Car });
        await players[1].Player.Ask(SceneCmd.OnVehicle, new OnVehicleReq { VehicleEntity = scenes[1].Car });
        players[1].Player.Dispose();
        await Until(() => !server.Online.ContainsKey(players[1].Player.Account));

        lock (server.Universe.Door)
            foreach (var (_, _, _, scene) in scenes)
                ((Veyra.Server.World.Scene)scene.Target!).End();
        foreach (var (player, _, street) in players.Where((_, i) => i != 1))
        {
            var back = await player.HearWhereTo();
            var (here, before) = (back.SelfInfo!.Transform!.Position!, street.SelfInfo!.Transform!.Position!);
            // Scene 1 is the city, and X and Z must be those from the first entry.
            Assert.Equal((1, before.X, before.Z), (back.SceneCfgId, here.X, here.Z));
            await player.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
        }
        // Collects anew in each try, since a scene can be freed only after the last reference to
        // it is gone, which may take the server a while.
        await Until(() =>
        {
            GC.Collect();
            return !scenes.Exists(static scene => scene.Scene.IsAlive);
        });
        players.ForEach(static player => player.Player.Dispose());
    }

    [Fact]
    public async Task A_private_scene_stays_for_a_minute_after_its_owner_logs_out()
    {
        using var ada = await Player.Login(server, "ada");
        var role = await ada.Create("Ada");
        await ada.EnterCity(role);
        Send(ada, new(Room, role));
        var first = (await ada.HearWhereTo()).SceneUnique;
        ada.Dispose();
        await Until(() => server.Online.IsEmpty);
        // 50 s are within the minute, so the same scene is found again. The 61 s below, turned
        // after the second logout, exceed it.
        clock.Turn(TimeSpan.FromSeconds(50));
        using (var again = await Player.Login(server, "ada"))
            Assert.Equal(first, (await again.EnterCity(role)).SceneUnique);
        await Until(() => server.Online.IsEmpty);
        clock.Turn(TimeSpan.FromSeconds(61));
        await Until(() => server.Universe.Count == 1);
        using (var again = await Player.Login(server, "ada"))
        {
            var anew = await again.EnterCity(role);
            // She is still put into a room, but the higher number shows that it was opened anew.
            Assert.Equal((Room, true), (anew.SceneCfgId, anew.SceneUnique > first));
        }
    }

    [Fact]
    public async Task An_error_in_one_scene_does_not_stop_the_others()
    {
        using var ada = await Player.Login(server, "ada");
        await ada.EnterCity(await ada.Create("Ada"));
        // The broken entity goes into a room that is opened without naming an owner, while the
        // player watches the city.
        lock (server.Universe.Door)
            server.Universe.Open(new(Room))!.Entities.Add(new Broken(server.Universe.NewEntity()));
        var last = (await ada.Wait(static _ => true)).Frame;
        // If the last frame was 100, for example, the wait ends at 161 or later, which shows that
        // the city keeps running.
        await ada.Wait(frame => frame.Frame > last + 60);
    }

    sealed class Broken(ulong entity) : SceneEntity(entity)
    {
        internal override bool IsStirring => throw new InvalidOperationException("It is broken.");

        internal override bool IsSeenFrom(Vector3 eye, bool isKnown) => true;

        internal override void Write(FrameDataUpdate frame, bool isWhole) { }

        internal override void ForgetNews() { }
    }

    /// <summary>Opens a scene for each owner. Not inlined, since a local variable would keep the scenes in memory.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    List<(ulong Unique, ulong Car, ulong Owner, WeakReference Scene)> OpenAll(IEnumerable<ulong> owners)
    {
        // The list is built completely inside the lock. A lazy sequence would open the scenes only
        // after the lock is released.
        lock (server.Universe.Door)
            return [.. owners.Select(owner =>
            {
                var scene = server.Universe.Open(new(Room, owner))!;
                return (scene.Unique, server.Features.Get<Vehicles>().Put(scene, Saloon, parking).Entity, owner, new WeakReference(scene));
            })];
    }

    /// <summary>
    /// Open returns the scene that already exists for this key, or else a new one, so callers
    /// needn't open it first.
    /// </summary>
    void Send(Player player, SceneKey where) => server.Features.Get<Scenes>().Send(player.Account, server.Universe.Open(where)!);

    /// <summary>
    /// Tries up to 1000 times with a delay of 10 ms, so for at least 10 s, and then checks once
    /// more. The condition is called repeatedly and has to bear that.
    /// </summary>
    static async Task Until(Func<bool> isSo)
    {
        for (var i = 0; i < 1000 && !isSo(); i++)
            await Task.Delay(10);
        Assert.True(isSo());
    }
}
