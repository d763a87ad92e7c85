/*
 * Checks that the client remembers the certificate of the first server it meets at an address and
 * refuses a different one there later. Two servers run one after the other on the same ports but
 * with separate folders, so the second appears at the first one's address with another
 * certificate. The client's memory is the static NetManager.KnownServers, which carries over from
 * one server to the next.
 */
using System.Net;
using System.Text.Json.Nodes;
using Veyra.Protocol;
using Veyra.Server;

namespace ServerTests;

/// <summary>A connection to the machine's own network address counts as one from outside.</summary>
public sealed class DistantServerTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("veyra-server").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public async Task The_first_certificate_is_trusted_and_another_one_is_refused_later()
    {
        // Set before the first request, so that the client's data goes to the folder that Dispose
        // deletes.
        Core.DataFolder.Path = folder;
        var options = new ServerOptions(Path.Combine(folder, "first"))
            { Address = IPAddress.Any, GamePort = Ports.Next(), WebPort = Ports.Next() };
        string web, game;
        await using (var server = await GameServer.Start(options))
        {
            web = server.WebAddress;
            game = server.GameAddress;
            // On a machine with only the loopback, no connection would count as one from outside.
            Assert.SkipWhen(game.StartsWith("127."), "This machine has no address but the loopback.");
            Assert.StartsWith("https:", web);
            var login = JsonNode.Parse(
                (await HttpProxy.PostAsync(web + "/taptap_login", """{ "kid": "a", "mac_key": "b", "unionid": "c" }""")).Data)!;
            Assert.Equal(game, (string)login["addr"]!);
            (await Dialer.Connect(game, NetManager.KnownServers, new Nobody())).Close("seen");
            // Both the web request and the game connection were made, yet there is one entry,
            // under the web address.
            Assert.Equal([(new Uri(web).Authority, server.Fingerprint!)], NetManager.KnownServers.New);
            // Requests with credentials must not be sent over an unencrypted connection.
            await Assert.ThrowsAsync<InvalidOperationException>(() =>
                HttpProxy.PostAsync(web.Replace("https", "http") + "/taptap_login", "{}"));
        }
        options = new ServerOptions(Path.Combine(folder, "second"))
            { Address = IPAddress.Any, GamePort = new Uri("tcp://" + game).Port, WebPort = new Uri(web).Port };
        await using var other = await GameServer.Start(options);
        Assert.False((await HttpProxy.PostAsync(web + "/notice", "")).IsOk());
        Assert.Contains(new Uri(web).Authority, NetManager.KnownServers.TakeDoubt());
        await Assert.ThrowsAsync<IOException>(() => Dialer.Connect(game, NetManager.KnownServers, new Nobody()));
        // The refused certificate must not have been added.
        Assert.Single(NetManager.KnownServers.New);
    }

    /// <summary>
    /// Dialer needs an owner for a connection; this one ignores whatever arrives.
    /// </summary>
    sealed class Nobody : IConnectionOwner
    {
        void IConnectionOwner.Received(Connection connection, in MessageHeader header, ReadOnlySpan<byte> body) { }

        void IConnectionOwner.Closed(Connection connection, string reason) { }
    }
}
