/*
 * Measures how far two games disagree about the positions of two moving vehicles. The test starts
 * a second process that runs Other, and both games join one server. They keep in step through
 * files in a shared folder: one says that the second game is in the city, and for each frame rate
 * others start the round, announce that each side is ready and return the second game's result.
 * Both sides run Drive, which flies the own helicopter and returns its lead over the other one.
 */
using System.Diagnostics;
using System.Globalization;
using Engine.Assets;
using Veyra.Server.World;

namespace FlowTests;

/// <summary>Two real games whose players fly helicopters side by side at the same speed.</summary>
public class AbreastTests
{
    /// <summary>
    /// Names of the environment variables through which the second process learns the server's
    /// address and the shared folder.
    /// </summary>
    const string Address = "ABREAST_SERVER", Folder = "ABREAST_FOLDER";

    const int Helicopter = 13;

    /// <summary>Speed of both helicopters in metres per second.</summary>
    const float Speed = 28;

    /// <summary>Height in metres at which they fly, above all obstacles.</summary>
    const float Height = 150;

    /// <summary>
    /// Length of a flight. Only the part from 4.5 to 7.5 seconds is measured.
    /// </summary>
    const double Seconds = 9;

    /// <summary>Both games must show the same lead of one vehicle, whatever their frame rates.</summary>
    [Fact]
    public void Both_games_show_the_same_distance_between_two_vehicles()
    {
        using var server = new NearServer();
        var folder = Directory.CreateTempSubdirectory("abreast").FullName;
        // The test program starts itself again and runs just the one explicit test.
        using var other = Process.Start(new ProcessStartInfo(Environment.ProcessPath!,
            "-method FlowTests.AbreastTests.Other -explicit only -noColor")
            { Environment = { [Address] = server.Address, [Folder] = folder }, RedirectStandardOutput = true })!;
        // The output must be read, or the other process would block once the pipe is full.
        other.BeginOutputReadLine();
        try
        {
            PlatformService.Address = server.Address;
            var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
            game.GoOnUntil(static () => PlayedGame.IsPlaying);
            game.RestUntil(() => File.Exists(Path.Combine(folder, "ready")), static () => "The other game doesn't reach the city.");
            var start = PlayerManager.PlayerTransform!.Position;
            var vehicles = new List<Veyra.Server.World.Vehicle>();
            foreach (var account in new[] { 1ul, 2ul })
                server.Meet(account, (all, citizen) =>
                {
                    citizen.Vitals.IsInvincible = true;
                    // The vehicles stand 14 and 28 m along X, so they are 14 m apart and neither
                    // has a lead along Z. It doesn't matter which game has which account.
                    vehicles.Add(all.Features.Get<Vehicles>().Put(citizen.Scene, Helicopter, start + new Vector3(account * 14, 0, 0)));
                });
            // Both vehicles must exist in this game before the players are seated.
            game.RestUntil(() => vehicles.TrueForAll(static one => VehicleManager.Contains(one.Entity)));
            game.Run(5);
            foreach (var account in new[] { 1ul, 2ul })
                server.Meet(account, (_, citizen) => vehicles[(int)account - 1].Seats[0].Take(citizen));
            foreach (var rate in new[] { 60, 15 })
            {
                var file = Path.Combine(folder, $"{rate}");
                // The second game waits for this file before it begins the round.
                File.WriteAllText(file, "");
                // The second round flies back the other way. The other game passes the same two
                // file names in reverse order.
                var own = Drive(game, rate, rate == 60 ? 1 : -1, file + "-here", file + "-there");
                var his = "";
                // The file may be seen before its text is complete. The final m marks the end of
                // the number.
                game.RestUntil(() => File.Exists(file + "-seen") && (his = File.ReadAllText(file + "-seen")).EndsWith('m'));
                // Half of the difference between the two views is the error of each.
                var error = (own + float.Parse(his.TrimEnd('m'), CultureInfo.InvariantCulture)) / 2;
                Console.WriteLine($"{rate} frames a second: {own:0.00} m ahead here, {his} there");
                // Each game subtracts the other vehicle's position from its own, so views that
                // agree cancel out: 1.00 and -1.00 give 0. If both games show their own vehicle
                // 0.4 m ahead, the error is 0.4 m.
                Assert.True(MathF.Abs(error) < 0.5f,
                    $"At {rate} frames per second, this game shows a lead of {own:0.00} m, and the other one {his}.");
            }
        }
        finally
        {
            other.Kill();
            Directory.Delete(folder, recursive: true);
        }
    }

    /// <summary>The second game, which runs in a process of its own.</summary>
    [Fact(Explicit = true)]
    public void Other()
    {
        if (Environment.GetEnvironmentVariable(Folder) is not { } folder)
            return;
        PlatformService.Address = Environment.GetEnvironmentVariable(Address)!;
        var game = new PlayedGame(new ContentFolder(Path.Combine(FlowContent.Root, "artifacts/content")));
        game.GoOnUntil(static () => PlayedGame.IsPlaying);
        File.WriteAllText(Path.Combine(folder, "ready"), "");
        foreach (var rate in new[] { 60, 15 })
        {
            var file = Path.Combine(folder, $"{rate}");
            // The game goes on while it waits, so that it keeps up with the server.
            while (!File.Exists(file))
                game.Step();
            var lead = Drive(game, rate, rate == 60 ? 1 : -1, file + "-there", file + "-here");
            File.WriteAllText(file + "-seen", lead.ToString("0.00", CultureInfo.InvariantCulture) + "m");
        }
        // The process lives on until the first game deletes the folder or kills it.
        while (Directory.Exists(folder))
            game.Step();
    }

    /// <summary>
    /// Returns the median lead in metres of this player's vehicle, as this game shows it. To fly off together, each game creates a file
    /// when it is ready, and waits for the other's.
    /// </summary>
    static float Drive(PlayedGame game, int rate, int direction, string ownFile, string otherFile)
    {
        // Waits until this player sits in a vehicle and the other player is shown at the wheel of
        // his.
        game.RestUntil(static () => Stroller.Vehicle != null
            && VehicleManager.VehiclesList.Values.Any(static one => one.Driver is PedController));
        File.WriteAllText(ownFile, "");
        game.RestUntil(() => File.Exists(otherFile), static () => "The other game isn't ready to fly.");
        var own = Stroller.Vehicle!;
        var other = VehicleManager.VehiclesList.Values.First(static one => one.Driver is PedController);
        game.FrameRate = rate;
        // Lifts the vehicle off the ground and levels it, so that both begin the round with the
        // same heading.
        own.Transform.SetPose(own.Transform.Position + new Vector3(0, 30, 0), System.Numerics.Quaternion.Identity);
        var ahead = new List<float>();
        for (var begun = Time.Now; Time.Now - begun < Seconds;)
        {
            // Set anew for each frame, so that the flight model can't change the speed. The climb
            // slows down near the goal: 20 m/s at a height of 100 m, 5 m/s at 145 m.
            own.rb.Velocity = new Vector3(0, Math.Clamp(Height - own.Transform.Position.Y, -20, 20), direction * Speed);
            own.rb.AngularVelocity = default;
            game.Step();
            // Leaves out the start, when the vehicles still climb, and the end, when the other
            // game may have finished already. The factor makes a lead positive in both directions.
            if (Time.Now - begun is > Seconds / 2 and < Seconds - 1.5)
                ahead.Add((own.Transform.Position.Z - other.Transform.Position.Z) * direction);
        }
        game.FrameRate = 0;
        ahead.Sort();
        // The median isn't moved by a few frames that stand out.
        return ahead[ahead.Count / 2];
    }
}
