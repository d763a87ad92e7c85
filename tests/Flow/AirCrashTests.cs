/*
 * Checks that crashes and landings of aircraft have the same result on the server, in the pilot's
 * game and in a second game that watches. For each case, Board seats the player in a new aircraft,
 * the test throws it at the runway with a given velocity, and Leave removes it again. The watcher
 * is another process, which runs Watches and writes what it sees to a file named after the
 * aircraft's id. The last part flies a plane as high as it gets and compares the height with the
 * server's.
 */
using System.Diagnostics;
using Engine.Assets;
using Engine.Input;
using Veyra.Server.World;

namespace FlowTests;

/// <summary>Two real games: in one the player flies, the other one watches.</summary>
public class AirCrashTests
{
    /// <summary>
    /// Environment variables that hand the server's address and the shared folder to the watcher.
    /// </summary>
    const string Address = "AIR_SERVER", Folder = "AIR_FOLDER";
    const int Plane = 12, Helicopter = 13;

    /// <summary>
    /// An aircraft that hits the ground at speed is destroyed in both games. One that lands, even a little hard, stays undamaged.
    /// </summary>
    [Fact]
    public void An_aircraft_that_dives_into_the_ground_is_destroyed_and_one_that_lands_is_not()
    {
        using var server = new NearServer();
        var folder = Directory.CreateTempSubdirectory("air").FullName;
        PlatformService.Address = server.Address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build())) { Beside = server, IsInRealTime = true };
        game.GoOnUntil(static () => PlayedGame.IsPlaying);
        // The server numbers accounts in the order in which they log in: this game has 1, the watcher 2.
        using var watcher = Process.Start(new ProcessStartInfo(Environment.ProcessPath!,
            "-method FlowTests.AirCrashTests.Watches -explicit only -noColor")
            { Environment = { [Address] = server.Address, [Folder] = folder }, RedirectStandardOutput = true })!;
        // Reads the output away, so that a full pipe can't stop the watcher.
        watcher.BeginOutputReadLine();
        try
        {
            game.RestUntil(() => File.Exists(Path.Combine(folder, "ready")), static () => "The other game doesn't reach the city.");
            // Find the runway and its direction.
            var (start, turn) = FindRunway(server);
            // Unit vector along the runway.
            var along = Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(new Vector3(0, turn, 0)));
            // The cross product is level and at right angles to the runway, so the watcher stands
            // 25 m beside it, out of the aircraft's way.
            server.Meet(2, (_, citizen) => citizen.Session.Push(Veyra.Protocol.SceneCmd.TeleportToPointNtf,
                citizen.Scene.Teleport(citizen, start + Vector3.Cross(Vector3.UnitY, along) * 25)));

            // Each case has the height above the place of boarding, the velocity, the pitch in
            // degrees, positive with the nose down, and whether the aircraft must survive. The
            // dive moves 32 m/s forwards and 32 m/s down, which fits its pitch of 45 degrees.
            foreach (var (kind, height, speed, nose, isWhole, what) in new[]
            {
                (Plane, 1.5f, along * 33 - Vector3.UnitY * 2, -4f, true, "lands"),
                (Helicopter, 3, -Vector3.UnitY * 5, 0, true, "comes down"),
                (Plane, 30, along * 32 - Vector3.UnitY * 32, 45, false, "dives"),
                (Helicopter, 14, along * 42 - Vector3.UnitY * 30, 20, false, "falls"),
            })
            {
                var craft = Board(kind);
                // Kept for later, as the server, the watcher's file and Leave all find the
                // aircraft by this id.
                var entity = craft.NetId;
                craft.Transform.SetPose(craft.Transform.Position + Vector3.UnitY * height, Angles.ToRotation(new Vector3(nose, turn, 0)));
                craft.rb.Velocity = speed;
                for (var passed = 0.0; passed < 4; passed += 0.02)
                {
                    // The helicopter has the key held from the start. The plane gets it only after
                    // a second, when it has sunk from 1.5 m at 2 m/s and should be on the ground.
                    Marksman.Press(Key.S, kind == Helicopter || passed > 1);
                    game.Step();
                }
                // A key left down would act on the next aircraft.
                Marksman.Press(Key.S, false);
                game.Run(1);
                var health = 0.0;
                server.Meet(1, (_, citizen) => health = citizen.Scene.Entities.Find<Veyra.Server.World.Vehicle>(entity)!.Vitals.Health);
                var seen = "";
                var file = Path.Combine(folder, $"{entity}");
                // The watcher rewrites the file again and again, so the test waits for the
                // expected word. A damaged aircraft gives "hurt", which fits neither case, and the
                // wait fails with the message below.
                game.RestUntil(() => File.Exists(file) && (seen = File.ReadAllText(file)) == (isWhole ? "whole" : "dead"),
                    () => $"The other game shows an aircraft that {what} as '{seen}'; its health is {health}.");
                // Here the server's health and the pilot's own view must agree. A landing may not
                // cost a single point of 1000.
                Assert.True(health == (isWhole ? 1000 : 0) && craft.VehicleStatusComp.IsDead == !isWhole,
                    $"An aircraft that {what} has a health of {health}.");
                Leave(entity);
            }

            // The thin air limits how high the plane gets, and the server must accept that height.
            var plane = Board(Plane);
            // Starts high up with the nose raised by 40 degrees, which saves the long climb from
            // the ground.
            plane.Transform.SetPose(plane.Transform.Position with { Y = 430 }, Angles.ToRotation(new Vector3(-40, turn, 0)));
            plane.rb.Velocity = plane.Transform.Forward * 49;
            var (highest, told) = (0f, 0f);
            for (var passed = 0.0; passed < 40; passed += 0.02)
            {
                Marksman.Press(Key.W, true);
                // Down is pressed only above a speed of 90 while the climb is slower than 8 m/s,
                // and Up only below 70. Between the two speeds the plane is left alone.
                Marksman.Press(Key.Down, plane.rb.Velocity.Y < 8 && plane.speed > 90);
                Marksman.Press(Key.Up, plane.speed < 70);
                game.Step();
                highest = MathF.Max(highest, plane.Transform.Position.Y);
                // Highest place known to the server. If it refused the height, this value would
                // stay behind the one in the game.
                told = MathF.Max(told, server.PlaceOf(plane.NetId).Y);
            }
            Assert.True(highest is > 480 and < 650 && MathF.Abs(highest - told) < 2,
                $"The plane reaches {highest} m, and {told} m according to the server.");

            // Creates an aircraft on the server, brings the player to it, seats him and returns
            // the aircraft as this game knows it.
            Veyra.World.Vehicles.Vehicle Board(int kind)
            {
                var entity = 0ul;
                server.Meet(1, (all, citizen) =>
                {
                    // The player must outlive the crashes to board the next aircraft.
                    citizen.Vitals.IsInvincible = true;
                    // 15 m further along than the parked plane that marks the start, so that the
                    // two don't overlap.
                    var craft = all.Features.Get<Vehicles>().Put(citizen.Scene, kind, start + along * 15, turn);
                    entity = craft.Entity;
                    citizen.Session.Push(Veyra.Protocol.SceneCmd.TeleportToPointNtf,
                        citizen.Scene.Teleport(citizen, start + along * 15 + new Vector3(0, 0, 3)));
                });
                // Wait until the player has arrived and the loading screen has gone.
                game.RestUntil(() => VehicleManager.Contains(entity) && PlayedGame.IsPlaying && !IsLoading()
                    && PlayerManager.Controller is { FsmComp.CurrentState: MoveState } player
                    && Vector3.Distance(player.Transform.Position, start + along * 15) < 6,
                    () => $"Aircraft {kind} exists: {VehicleManager.Contains(entity)}; loading: {IsLoading()}; the player's state is "
                        + $"{PlayerManager.Controller?.FsmComp.CurrentState} at {PlayerManager.PlayerTransform?.Position}, "
                        + $"not at {start + along * 15}.");
                game.Run(2);
                // The server seats the player, so the game has to be told of it before
                // Stroller.Vehicle is set.
                server.Meet(1, (_, citizen) => citizen.Scene.Entities.Find<Veyra.Server.World.Vehicle>(entity)!.Seats[0].Take(citizen));
                game.RestUntil(() => Stroller.Vehicle?.NetId == entity,
                    () => $"The player isn't in the aircraft; his state is {PlayerManager.Controller!.FsmComp.CurrentState}.");
                game.Run(3);
                return Stroller.Vehicle!;
            }

            static bool IsLoading() => UIManager.TryGetPanel<Veyra.Base.Interface.UIPanel>(PanelEnum.LoadingNew, out _);

            void Leave(ulong entity)
            {
                // The seat is freed before the vehicle is removed. After a crash the player may
                // have no seat any more.
                server.Meet(1, (_, citizen) =>
                {
                    citizen.Seat?.Free();
                    citizen.Scene.Entities.Remove(citizen.Scene.Entities.Find<Veyra.Server.World.Vehicle>(entity)!);
                });
                // A player who is still getting out can't be teleported.
                game.RestUntil(static () => !DataManager.Player!.PersonStatus!.IsDriving
                    && PlayerManager.Controller is { FsmComp.CurrentState: MoveState });
                game.Run(3);
            }
        }
        finally
        {
            watcher.Kill();
            Directory.Delete(folder, recursive: true);
        }
    }

    /// <summary>The second game, which runs in a process of its own. Writes the state of each aircraft that it sees to a file.</summary>
    [Fact(Explicit = true)]
    public void Watches()
    {
        // Without the variable nobody has started this as the second game, so there is nothing to
        // watch.
        if (Environment.GetEnvironmentVariable(Folder) is not { } folder)
            return;
        PlatformService.Address = Environment.GetEnvironmentVariable(Address)!;
        var game = new PlayedGame(new ContentFolder(Path.Combine(FlowContent.Root, "artifacts/content"))) { IsInRealTime = true };
        game.GoOnUntil(static () => PlayedGame.IsPlaying);
        File.WriteAllText(Path.Combine(folder, "ready"), "");
        // Deleting the folder ends the watcher.
        for (var frame = 0; Directory.Exists(folder); frame++)
        {
            game.Step();
            // Writing on one frame in 25 is enough, since the test waits for the word it expects.
            if (frame % 25 == 0)
                foreach (var craft in VehicleManager.VehiclesList.Values.Where(static one => one.Kind.Flies))
                    File.WriteAllText(Path.Combine(folder, $"{craft.NetId}"),
                        craft.VehicleStatusComp.IsDead ? "dead" : craft.VehicleStatusComp.IsHPFulled() ? "whole" : "hurt");
        }
    }

    /// <summary>
    /// The first parked vehicle of the model "Plane" gives the place and the heading of the runway.
    /// First throws if there is none.
    /// </summary>
    static (Vector3 Start, float Turn) FindRunway(NearServer server)
    {
        var found = default((Vector3, float));
        server.Meet(1, (all, _) =>
        {
            var plane = all.Tables.Standing.First(static one => one.Model == "Plane");
            found = (plane.Place, plane.Turn);
        });
        return found;
    }
}
