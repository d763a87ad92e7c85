/*
 * Starts the game from a prepared cache of packages while the host of new files can't be reached.
 * The player reads that the check failed, chooses to go on, and must end up playing with the
 * cached version.
 */
using Veyra.Play.Start.Update;
using Veyra.Protocol;

namespace FlowTests;

public class OldFilesTests
{
    /// <summary>The game server runs, but the host of new files doesn't answer.</summary>
    [Fact]
    public void Without_an_asset_host_the_game_runs_with_the_last_complete_files()
    {
        var packages = Path.Combine(FlowContent.Build(), "../packages");
        var data = Directory.CreateTempSubdirectory("flow").FullName;
        foreach (var name in UpdateConfig.PackageNames)
        {
            var cache = Directory.CreateDirectory(Path.Combine(data, "packages", name)).FullName;
            // The links need full paths, since a relative target would be resolved from the link's
            // own folder.
            foreach (var file in Directory.GetFiles(packages))
                File.CreateSymbolicLink(Path.Combine(cache, Path.GetFileName(file)), Path.GetFullPath(file));
            File.Copy(Path.Combine(packages, name + ".version"), Path.Combine(cache, $"1.0.0_{name}.version"));
        }
        using var server = new NearServer();
        server.Say("""{ "ClosesDownloads": false }""");
        PlatformService.Address = server.Address;
        // Nothing is expected to listen on port 1, so requests for files fail quickly.
        var game = new PlayedGame(null, "http://127.0.0.1:1", data);
        game.GoOnUntil(() => game.Message != null);
        Assert.Contains("Couldn't check for a new version.", game.Message);
        game.Press("btn-action2");
        game.GoOnUntil(() => PlayedGame.IsPlaying);
        // Max compares the versions as text, so "9" would count as later than "10".
        Assert.Equal(UpdateConfig.PackageNames.Max(name => File.ReadAllText(Path.Combine(packages, name + ".version"))),
            VersionManager.assetVersion);
    }
}
