using Veyra.Server;
using Veyra.Server.World;

namespace ServerTests;

/// <summary>A city that only lives while a test steps it. Between two frames its time stands still, and chance repeats itself.</summary>
static class Stepping
{
    const int FramesPerSecond = 30;

    /// <summary>Holds the clock, which the server then uses.</summary>
    public static ServerOptions SteppedBy(this ServerOptions options, TurningClock clock)
    {
        clock.Hold();
        return options with { Runs = false, Seed = 1, Clock = clock };
    }

    /// <summary>Makes so many frames, each after a thirtieth of a second.</summary>
    public static void Step(this GameServer server, int frames = 1)
    {
        for (; frames > 0; frames--)
        {
            ((TurningClock)server.Clock).Turn(TimeSpan.FromSeconds(1.0 / FramesPerSecond));
            server.Universe.Tick();
        }
    }

    /// <summary>Steps until the condition holds. Fails after so many seconds of the city.</summary>
    public static async Task StepUntil(this GameServer server, Func<bool> isTrue, int seconds = 30)
    {
        for (var frame = 0; !isTrue(); frame++)
        {
            Assert.True(frame < seconds * FramesPerSecond, $"It hasn't happened within {seconds} seconds.");
            server.Step();
            await server.Settle();
        }
    }

    /// <summary>Waits for those who are on their way from one scene to another: they need no frames.</summary>
    public static Task Settle(this GameServer server) => server.Features.Get<Scenes>().Travels;
}
