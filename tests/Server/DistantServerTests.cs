using System.Net;
using System.Text.Json.Nodes;
using NetLibrary.Runtime;
using Veyra.NetModule;
using Veyra.Server;

namespace ServerTests;

/// By its own address the machine is reached from outside, as it were.
public sealed class DistantServerTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("veyra-server").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public async Task The_first_certificate_is_shown_and_no_other_taken_later()
    {
        Engine.DataFolder.Path = folder;
        var options = new ServerOptions(Path.Combine(folder, "first")) { Address = IPAddress.Any, GamePort = Ports.Next(), WebPort = Ports.Next() };
        string web, game;
        await using (var server = await GameServer.Start(options))
        {
            (web, game) = (server.WebAddress, server.GameAddress);
            Assert.SkipWhen(game.StartsWith("127."), "This machine has no address but the loopback.");
            Assert.StartsWith("https:", web);
            var login = JsonNode.Parse((await HttpProxy.PostAsync(web + "/taptap_login", """{ "kid": "a", "mac_key": "b", "unionid": "c" }""")).Data)!;
            Assert.Equal(game, (string)login["addr"]!);
            Assert.True(NetPlugin.connect_to(game) >= 0);
            Assert.Equal([(new Uri(web).Authority, server.Fingerprint!)], NetPlugin.KnownServers.New);
            // What holds a key never goes there in the open.
            await Assert.ThrowsAsync<InvalidOperationException>(() => HttpProxy.PostAsync(web.Replace("https", "http") + "/taptap_login", "{}"));
            NetPlugin.close_connect();
        }
        options = new ServerOptions(Path.Combine(folder, "second")) { Address = IPAddress.Any, GamePort = new Uri("tcp://" + game).Port, WebPort = new Uri(web).Port };
        await using var other = await GameServer.Start(options);
        Assert.False((await HttpProxy.PostAsync(web + "/notice", "")).IsOk());
        Assert.Contains(new Uri(web).Authority, NetPlugin.KnownServers.TakeDoubt());
        Assert.True(NetPlugin.connect_to(game) < 0);
        Assert.Single(NetPlugin.KnownServers.New);
    }
}
