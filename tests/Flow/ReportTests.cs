using Engine.Assets;

namespace FlowTests;

public class ReportTests
{
    /// Nothing leaves the machine before he has agreed. Then the server hears how the last start ended, and how this one goes.
    [Fact]
    public void The_server_hears_how_the_game_goes()
    {
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        CrashReport.Keep(new InvalidOperationException("It was made to crash."), "The last start");
        game.GoOnUntil(static () => PlayedGame.IsSeen("btn-agree"), upTo: "btn-agree");
        game.Run(seconds: 1);
        Assert.Empty(server.Reports());
        game.GoOnUntil(static () => PlayedGame.IsPlaying);
        var sent = LogUploader.Flush();
        game.RestUntil(() => sent.IsCompleted);

        var events = server.Reports()["events.jsonl"].Split('\n');
        foreach (var name in new[] { "PrivacyPolicyAccepted", "LoginSuccess", "CreateRoleSuccess", "LoadingProgress" })
            Assert.Contains(events, line => line.Contains($"\"content\":\"{name}\""));
        Assert.Contains("\"userId\":\"1\"", events[^2]);
        game.RestUntil(() => server.Reports().ContainsKey("crash.txt"));
        Assert.StartsWith("The last start: System.InvalidOperationException: It was made to crash.", server.Reports()["crash.txt"]);
        game.RestUntil(static () => Directory.GetFiles(Path.Combine(DataFolder.Path, "Crashes")).Length == 0);
    }
}
