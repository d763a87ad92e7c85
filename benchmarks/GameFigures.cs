/*
 * Runs the whole game against a local city server on a virtual screen and passes on what it
 * prints. Run first lets the start script build, then prepares a temporary home, the screen and
 * the server, and starts the game last, since it needs the addresses of both. The loop ends when
 * the game closes its output.
 */
using System.Diagnostics;
using Content;

/// <summary>Plays the real game from the start into the city and down a shopping street, and prints what that costs.</summary>
static class GameFigures
{
    const string Preferences = """{ "PrivacyPolicyAccepted": "2" }""";

    internal static async Task Run()
    {
        var root = ProjectFolder.Find();
        var play = Path.Combine(root, "play");
        // The start script builds the programs that have changed. Because of the option --server it doesn't start a server.
        using (var build = Process.Start(new ProcessStartInfo(play, "--help --server none") { RedirectStandardOutput = true })!)
            await build.StandardOutput.ReadToEndAsync();
        // The game gets this folder as XDG_DATA_HOME, so it finds the prepared preferences and
        // leaves the user's own data alone.
        var home = Directory.CreateTempSubdirectory("veyra-figures").FullName;
        Directory.CreateDirectory(Path.Combine(home, "veyra/player1"));
        File.WriteAllText(Path.Combine(home, "veyra/player1/preferences.json"), Preferences);
        using var screen = Process.Start(new ProcessStartInfo("Xvfb", "-displayfd 1 -screen 0 1280x720x24 -nolisten tcp")
            { RedirectStandardOutput = true, RedirectStandardError = true })!;
        try
        {
            // With -displayfd, Xvfb picks a free display and writes its number once it is ready,
            // so this read also waits for the screen.
            var display = ":" + await screen.StandardOutput.ReadLineAsync();
            using var server = await CityServer.Start(walkers: 0);
            using var game = Process.Start(new ProcessStartInfo(play, ["--server", server.Web])
            {
                RedirectStandardOutput = true,
                Environment =
                {
                    ["DISPLAY"] = display, ["SDL_VIDEO_DRIVER"] = "x11", ["XDG_DATA_HOME"] = home, ["ALSOFT_DRIVERS"] = "null",
                    ["DOTNET_STARTUP_HOOKS"] = typeof(GameFigures).Assembly.Location, [StartupHook.Started] = $"{Stopwatch.GetTimestamp()}",
                },
            })!;
            var memory = 0L;
            while (await game.StandardOutput.ReadLineAsync() is { } line)
            {
                Console.WriteLine(line);
                // Sampled at every line, so the last value dates from the time when the game still
                // wrote.
                memory = server.Megabytes;
            }
            Console.WriteLine($"Memory of the server: {memory} MB");
        }
        finally
        {
            // The server is declared inside the try block and is therefore disposed before the
            // screen ends.
            screen.Kill();
            Directory.Delete(home, recursive: true);
        }
    }
}
