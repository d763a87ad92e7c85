/*
 * Plays one game against two local servers, each reached through a GoBetween that keeps the
 * requests it hears. Play leaves the current game if there is one, selects a server by its index
 * and goes on until the player is in. After several changes between the two, the long login values
 * heard on the way to home are searched for in what was heard on the way to other, and the logins
 * and proofs heard there are tried out at home.
 */
using System.Net;
using System.Text;
using System.Text.Json.Nodes;
using Engine.Assets;
using ServerTests;
using Veyra.Protocol;

namespace FlowTests;

public class ServersTests
{
    /// <summary>
    /// The server chosen last is offline. The player logs in to another one, then to the first, whose owner records all requests. The
    /// recording must not give access to the other server.
    /// </summary>
    [Fact]
    public void Credentials_for_one_server_are_never_sent_to_another()
    {
        using var home = new NearServer();
        using var other = new NearServer();
        using var curious = new GoBetween(other.Address);
        using var honest = new GoBetween(home.Address);
        other.Stop();
        // The order matters: index 0 is Curious and index 1 is Home in each call of Play and
        // SetIndex.
        ServerList.Offer([new ServerInfo("Curious", curious.Address), new ServerInfo("Home", honest.Address)]);
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        game.GoOnUntil(() => game.Message != null);
        Assert.Equal("Couldn't check for a new version.\nThe server gave an invalid answer.", game.Message);
        game.Press("btn-action2");
        game.GoOnUntil(static () => PlayedGame.IsSeen("btn-login"), upTo: "btn-login");

        Play(1);
        other.StartAgain();
        Play(0);
        LogUploader.Flush().Forget();
        game.Run(2);
        Play(1);

        // The player chooses the other server while the saved login at the first one is being renewed.
        LaunchManager.Leave();
        // Play would wait for WaitingLogin before it selects a server, but here the index must
        // change during ReLogin.
        game.RestUntil(static () => LaunchManager.GetCurrentState() is ReLogin);
        ServerList.SetIndex(0);
        game.GoOnUntil(static () => PlayedGame.IsPlaying);
        other.Meet(1, static (_, citizen) => Assert.NotNull(citizen));
        Play(1);

        var secrets = honest.Heard.Where(static told => told.Path.Contains("login"))
            .SelectMany(static told => JsonNode.Parse(told.Body)!.AsObject()).Select(static field => $"{field.Value}")
            .Where(static text => text.Length > 10).ToHashSet();
        // With too few values collected, the search below would pass without proving much.
        Assert.True(secrets.Count >= 3);
        foreach (var (path, proof, body) in curious.Heard)
        {
            var text = proof + Encoding.UTF8.GetString(body);
            Assert.DoesNotContain(secrets, text.Contains);
            if (path.Contains("login"))
                Assert.NotEqual(1, Ask(() => Player.Post(home.Address, path, JsonNode.Parse(body)!))["user_id"]!.GetValue<int>());
            if (proof != "")
                Assert.Equal(HttpStatusCode.Unauthorized, Ask(() => Judge(proof)));
        }
        // The loop tests a proof only where there is one, so at least one request must have
        // carried it.
        Assert.Contains(curious.Heard, static told => told.Proof != "");

        void Play(int server)
        {
            if (PlayedGame.IsPlaying)
            {
                LaunchManager.Leave();
                game.RestUntil(static () => !PlayedGame.IsPlaying && LaunchManager.GetCurrentState() is WaitingLogin);
            }
            ServerList.SetIndex(server);
            game.GoOnUntil(static () => PlayedGame.IsPlaying);
        }

        async Task<HttpStatusCode> Judge(string proof)
        {
            using var http = new HttpClient();
            http.DefaultRequestHeaders.TryAddWithoutValidation("Authorization", proof);
            return (await http.PostAsync(home.Address + "/store/compliance", null)).StatusCode;
        }
    }

    /// <summary>
    /// The request runs on the thread pool, so that waiting for Result can't block its
    /// continuations.
    /// </summary>
    static T Ask<T>(Func<Task<T>> ask) => Task.Run(ask).Result;
}
