/*
 * Runs a real server, logs in an ordinary player, Ada, and opens raw TCP connections beside her
 * that break the protocol or stay silent. Each test checks with IsClosed that the server ends
 * these connections, and with NobodyNoticed that Ada still gets answers and frames. Time limits
 * are reached by turning the shared clock, so a test must first see in ConnectionCount that its
 * connections have arrived.
 */
using System.Net.Sockets;
using Veyra.Protocol;
using Veyra.Server;

namespace ServerTests;

/// <summary>Connections that send invalid data, or nothing, are closed. Players must not notice.</summary>
public sealed class StrangerTests : IAsyncLifetime
{
    readonly TurningClock clock = new();
    readonly string folder = Directory.CreateTempSubdirectory("veyra-server").FullName;
    GameServer server = null!;
    Player ada = null!;

    public async ValueTask InitializeAsync()
    {
        server = await GameServer.Start(new ServerOptions(folder)
        {
            GamePort = 0, WebPort = 0, Clock = clock, MostOfOneAddress = 2000, MostStrangersOfOneAddress = 2000,
        });
        ada = await Player.Login(server, "ada");
        await ada.EnterCity(await ada.Create("Ada"));
    }

    public async ValueTask DisposeAsync()
    {
        ada.Dispose();
        await server.DisposeAsync();
        Directory.Delete(folder, recursive: true);
    }

    [Theory]
    [InlineData("random bytes", "")]
    [InlineData("an endless length", "ffffff7f 01050100 0100000000000000")]
    [InlineData("a negative length", "ffffffff 01050100 0100000000000000")]
    [InlineData("a question before the login", "00000000 01030100 0100000000000000")]
    [InlineData("a message that is none", "04000000 01050100 0100000000000000 ffffffff")]
    public async Task Invalid_data_closes_the_connection(string what, string hex)
    {
        var bytes = Convert.FromHexString(hex.Replace(" ", ""));
        // Without hex digits the test sends 100,000 random bytes, which the fixed seed makes the
        // same in each run.
        if (bytes.Length == 0)
            new Random(1).NextBytes(bytes = new byte[100_000]);
        using var stranger = Connect();
        stranger.Client.Send(bytes);
        Assert.True(await IsClosed(stranger), what);
        await NobodyNoticed();
    }

    [Fact]
    public async Task An_incomplete_message_closes_the_connection_after_a_while()
    {
        using var stranger = Connect();
        stranger.Client.Send([9, 0, 0, 0, 1]);
        // Ada and the stranger make two. If the clock were turned before the server knew the
        // stranger, his time would begin only after the turn and not run out.
        Assert.True(SpinWait.SpinUntil(() => server.ConnectionCount == 2, TimeSpan.FromSeconds(60)));
        clock.Turn(TimeSpan.FromSeconds(11));
        Assert.True(await IsClosed(stranger));
        await NobodyNoticed();
    }

    [Fact]
    public async Task A_recorded_login_cannot_be_replayed()
    {
        using var cable = new Cable(server.GameAddress);
        using var bo = await Player.Login(server, "bo", cable.Address);
        var role = await bo.Create("Bo");
        await bo.EnterCity(role);
        using var thief = Connect();
        thief.Client.Send(cable.Sent);
        Assert.True(await IsClosed(thief));
        await NobodyNoticed();
        // Bo's own connection must still work, and the replayed bytes must not have given him a
        // second character.
        await bo.Ask(GatewayCmd.PingToGateway, new Ping());
        Assert.Single((await bo.Ask(LogicCmd.UserAvatar, new UserAvatarReq())).UserAvatar!.AvatarList);
    }

    [Fact]
    public async Task A_thousand_silent_connections_are_closed()
    {
        var silent = await Task.WhenAll(Enumerable.Range(0, 1000).Select(_ => Task.Run(Connect)));
        Assert.True(SpinWait.SpinUntil(() => server.ConnectionCount == 1001, TimeSpan.FromSeconds(60)));
        await NobodyNoticed();
        clock.Turn(TimeSpan.FromSeconds(11));
        Assert.All(await Task.WhenAll(silent.Select(IsClosed)), Assert.True);
        await NobodyNoticed();
        Array.ForEach(silent, static one => one.Dispose());
    }

    TcpClient Connect() => new("127.0.0.1", int.Parse(server.GameAddress.Split(':')[^1]));

    /// <summary>Checks that the player still gets frames and answers.</summary>
    async Task NobodyNoticed()
    {
        await ada.Ask(GatewayCmd.PingToGateway, new Ping());
        await ada.Wait(static _ => true);
        await ada.Wait(static _ => true);
    }

    /// <summary>
    /// Reads and drops whatever the server sends until the connection ends. Zero bytes mean an
    /// orderly end and an IOException a broken connection; both count as closed. The limit is 60
    /// real seconds, as the test's clock has no effect on it.
    /// </summary>
    static async Task<bool> IsClosed(TcpClient client)
    {
        using var limit = new CancellationTokenSource(TimeSpan.FromSeconds(60));
        try
        {
            var buffer = new byte[4096];
            while (await client.GetStream().ReadAsync(buffer, limit.Token) > 0) { }
            return true;
        }
        catch (IOException)
        {
            return true;
        }
        catch (OperationCanceledException)
        {
            return false;
        }
    }
}
