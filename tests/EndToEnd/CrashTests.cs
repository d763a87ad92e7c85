/*
 * Makes the real game crash with the help of a startup hook and checks that the next start with
 * the same data folder brings the cause to the server. The server outlives both games, and the
 * second game runs without the hook.
 */
using System.Diagnostics;

namespace EndToEndTests;

public class CrashTests
{
    const int Marigold = 0xFFB224;

    [Fact]
    public void A_crash_is_reported_at_the_next_start()
    {
        var data = Directory.CreateTempSubdirectory("player").FullName;
        var word = Path.Combine(data, "word");
        using (var maker = Process.Start("mkfifo", word))
            maker.WaitForExit();
        using var server = new RunningServer();
        using (var game = new RunningGame($"--server {server.Address}",
            $"DOTNET_STARTUP_HOOKS={typeof(StartupHook).Assembly.Location} CRASH_WHEN={word}", data))
        {
            game.WaitUntil("the terms", () => game.Screen.ColorAt(983, 520) == Marigold);
            game.Screen.Do("mousemove 1057 528 click 1");
            game.WaitUntil("the next screen", () => game.Screen.ColorAt(983, 520) != Marigold);
            // Opening a named pipe for writing blocks until it is also opened for reading, so the
            // word cannot come too early.
            File.WriteAllText(word, "now");
            Assert.NotEqual(0, game.WaitForExit());
        }
        using (var next = new RunningGame($"--server {server.Address}", data: data))
            next.WaitUntil("the report", () => server.Knows(StartupHook.Cause));
        Directory.Delete(data, recursive: true);
    }
}
