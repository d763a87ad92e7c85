using Veyra.Server;
using Veyra.Server.World;

namespace ServerTests;

/// <summary>
/// Lets a test step the city frame by frame. Between two frames its time stands still, and random numbers are the same in each run.
/// </summary>
static class Stepping
{
    const int FramesPerSecond = 30;

    /// <summary>Returns options for a server that a test steps. Holds the clock, which the server then uses.</summary>
    public static ServerOptions SteppedBy(this ServerOptions options, TurningClock clock)
    {
        clock.Hold();
        return options with { Runs = false, Seed = 1, Clock = clock };
    }

    /// <summary>Makes a number of frames, each a thirtieth of a second after the last.</summary>
    public static void Step(this GameServer server, int frames = 1)
    {
        for (; frames > 0; frames--)
        {
            ((TurningClock)server.Clock).Turn(TimeSpan.FromSeconds(1.0 / FramesPerSecond));
            server.Universe.Tick();
        }
    }

    /// <summary>Steps until the condition holds. Fails after <paramref name="seconds"/> seconds of the city's time.</summary>
    public static async Task StepUntil(this GameServer server, Func<bool> isTrue, int seconds = 30)
    {
        for (var frame = 0; !isTrue(); frame++)
        {
            Assert.True(frame < seconds * FramesPerSecond, $"The condition didn't hold within {seconds} seconds.");
            server.Step();
            await server.Settle();
        }
    }

    /// <summary>Waits for players who are changing scenes, which needs no frames.</summary>
    public static Task Settle(this GameServer server) => server.Features.Get<Scenes>().Travels;
}
