/*
 * Follows the server's notices from a closed city to news read in the settings. Say replaces the
 * whole notices file each time, so a notice ends as soon as the next one leaves it out. The test
 * sends two start events itself, in place of what would cause them.
 */
using Engine.Assets;
using Veyra.Protocol;

namespace FlowTests;

public class NoticeTests
{
    /// <summary>The city is closed at first, then opens with news, which a player in the city can read, too.</summary>
    [Fact]
    public void A_player_reads_the_servers_notices()
    {
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        server.Say("""{ "Closed": "Back at noon." }""");
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        game.GoOnUntil(() => game.Message != null, upTo: "btn-login");
        // The event brings its own text, yet the player must still read the server's notice.
        EventManager.SendEvent(StartEvents.ServerMaintenance, "Nobody is let in.");
        game.Run(seconds: 1);
        Assert.Equal("Back at noon.", game.Message);
        // Without the "Closed" entry the city is open again, and the button below makes the game
        // go on.
        server.Say("""{ "Announcement": "Free coffee at the plaza." }""");
        game.Press("btn-action3");
        game.GoOnUntil(() => game.Message == "Free coffee at the plaza.", upTo: "btn-login");
        game.Press("btn-close");
        game.GoOnUntil(() => game.Message == null, upTo: "btn-login");
        EventManager.SendEvent(StartEvents.IdentityInvalid);
        game.GoOnUntil(() => game.Message?.StartsWith("Check your identity details") == true, upTo: "btn-login");
        game.Press("btn-action1");
        game.GoOnUntil(() => PlayedGame.IsPlaying && !InputManager.IsOff);
        server.Say("""{ "News": { "en-US": { "Title": "Trams", "Content": "They run at night now." } } }""");
        UIManager.Open<SettingsPopUpPanel>().Forget();
        // The panel opens without being awaited, so the press is repeated until it succeeds.
        game.RestUntil(() => game.Press("btn-news"));
        game.RestUntil(static () => UIManager.RootView.Find<MLabel>("txt-announcement")?.Text == "They run at night now.");
    }
}
