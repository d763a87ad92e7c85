/*
 * Plays the game through synthetic input events and prints times, memory and allocations beside
 * their limits. Play leads through login, the flight into the city, the run and the rest, and then
 * quits the game. Each step polls the state of the game once a frame, so a state that is never
 * reached keeps it waiting. Run fills the shared frame times, while Stand uses its own, so that
 * running doesn't affect the bytes of standing still.
 */
using System.Diagnostics;
using System.Numerics;
using Engine;
using Engine.Drawing;
using Engine.Input;
using Veyra.Play.Map;
using Veyra.Play.Start;
using Veyra.Protocol;
using Key = Engine.Input.Key;

/// <summary>Runs in the real game, presses its buttons and keys, and records how long everything takes.</summary>
sealed class TestPlayer(long started)
{
    /// <summary>
    /// All three are in seconds: the length of the run, the length of the rest, and how long the
    /// player may be stuck before stepping aside.
    /// </summary>
    const double Walk = 40, Rest = 15, LongestStand = 1;

    const float PixelsPerDegree = 5, Reached = 4;

    /// <summary>Place of the yellow button, which logs in and later enters the city.</summary>
    static readonly Vector2 button = new(960, 310);

    /// <summary>Ends of the route along the street of the first market.</summary>
    static readonly Vector3[] corners = [new(-175.2f, 0, -164), new(-172.4f, 0, -222)];

    readonly FrameTimes times = new();

    double Since => Stopwatch.GetElapsedTime(started).TotalSeconds;

    internal async Task Play()
    {
        // The button is pressed again in every frame, because a press before it is ready has no
        // lasting effect here.
        while (LaunchManager.GetCurrentState() is not Login)
            await Press();
        Console.WriteLine($"The title's button can be pressed after {Since:0.00} s (< 2.5 s)");
        while (!NetManager.IsConnected)
            await Frame.Next();
        await NetCmd.AvatarEdit(new AvatarEditReq { Avatar = new Avatar { Name = "Robin", Gender = 1 } });
        while (LaunchManager.GetCurrentState() is Login)
            await Press();
        var pressed = Since;
        // The first loop waits for the flight to begin and the second for its end. With the second
        // alone, the run could start before the flight.
        while (!TeleportToPointManager.IsTeleporting())
            await Frame.Next();
        Console.WriteLine($"The flight into the city begins {Since - pressed:0.00} s after a click (< 2 s)");
        while (TeleportToPointManager.IsTeleporting())
            await Frame.Next();
        await Run();
        times.Print();
        var game = Process.GetCurrentProcess();
        var heap = GC.GetGCMemoryInfo().TotalCommittedBytes;
        Console.WriteLine($"Memory of the game: {game.WorkingSet64 >> 20} MB (< 900 MB), {heap >> 20} MB of it for objects, of which "
            + $"{GC.GetTotalMemory(forceFullCollection: true) >> 20} MB are in use");
        Console.WriteLine($"A frame in which he stands still allocates {await Stand():N0} bytes (0)");
        GameLoop.Current.Quit();
    }

    static async Task Press()
    {
        Devices.Feed(new InputEvent(InputKind.PointerMove) { Position = button });
        Devices.Feed(new InputEvent(InputKind.PointerDown, (int)MouseButton.Left) { Position = button });
        Devices.Feed(new InputEvent(InputKind.PointerUp, (int)MouseButton.Left) { Position = button });
        await Frame.Next();
    }

    /// <summary>Stands still for some seconds, and returns the bytes that the main thread allocates in a frame.</summary>
    static async Task<long> Stand()
    {
        // Run ends with W down and perhaps D too, so both must be released or the player would go
        // on walking.
        Devices.Feed(new InputEvent(InputKind.KeyUp, (int)Key.W));
        Devices.Feed(new InputEvent(InputKind.KeyUp, (int)Key.D));
        var times = new FrameTimes();
        times.Begin();
        for (var end = Time.UnscaledNow + Rest; Time.UnscaledNow < end; times.Note())
            await Frame.Next();
        return times.UsualBytes;
    }

    /// <summary>Runs along the route. The player turns towards it, and steps aside if somebody is in the way.</summary>
    async Task Run()
    {
        times.Begin();
        var (goal, seen, moved) = (0, Vector3.Zero, Time.UnscaledNow);
        Devices.Feed(new InputEvent(InputKind.KeyDown, (int)Key.W));
        for (var end = Time.UnscaledNow + Walk; Time.UnscaledNow < end; await Frame.Next())
        {
            times.Note();
            if (PlayerManager.PlayerTransform is not { } player || Camera.Main is not { } camera)
                continue;
            // Only the horizontal distance counts, so a difference in height can't keep the player
            // from reaching a corner. The modulo then sends him back to the first one.
            var way = corners[goal] - player.Position;
            if (new Vector2(way.X, way.Z).Length() < Reached)
                goal = (goal + 1) % corners.Length;
            var ahead = camera.Transform.Forward;
            // The remainder picks the shorter turn: a goal at 170 degrees and a view at -170
            // differ by 340, which becomes -20.
            var off = MathF.IEEERemainder((MathF.Atan2(way.X, way.Z) - MathF.Atan2(ahead.X, ahead.Z)) * Angles.ToDegrees, 360);
            // Only a quarter of the angle is turned in a frame, which avoids swinging past the
            // goal. With the clamp, the pointer moves at most 24 * 5 / 4 = 30 pixels.
            Devices.Feed(new InputEvent(InputKind.PointerMove) { Amount = new Vector2(Math.Clamp(off, -24, 24) * PixelsPerDegree / 4, 0) });
            // The clock restarts only after more than 0.5 m from the last noted place, so
            // trembling on the spot still counts as standing. Stepping aside that far releases D
            // again.
            if (Vector3.Distance(seen, player.Position) > 0.5f)
                (seen, moved) = (player.Position, Time.UnscaledNow);
            var aside = Time.UnscaledNow - moved > LongestStand;
            // An event is sent only when the key has to change, not in every frame.
            if (aside != Devices.IsDown(Key.D))
                Devices.Feed(new InputEvent(aside ? InputKind.KeyDown : InputKind.KeyUp, (int)Key.D));
        }
    }
}
