/*
 * Shows how the server behaves when its data folder is shared, damaged, full or blocked. Most
 * tests run the server within the test and spoil its database or files directly, then look at the
 * answers that players get. Where the log output or a failed start matters, a ServerProcess is
 * used, and WhyNot reads its report. The turned clock makes the server look at the notices again
 * without real waiting.
 */
using System.Net;
using System.Net.Sockets;
using System.Text.Json.Nodes;
using Veyra.Protocol;
using Veyra.Server;
using Veyra.Server.Accounts;
using Veyra.Server.World;

namespace ServerTests;

/// <summary>A data folder that is in use, damaged or full.</summary>
public sealed class DiskTests : IDisposable
{
    readonly TurningClock clock = new();
    readonly string folder = Directory.CreateTempSubdirectory("veyra-server").FullName;
    readonly ServerOptions options;

    public DiskTests() => options = new ServerOptions(folder) { GamePort = 0, WebPort = 0, Clock = clock }.WithClothes();

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public async Task Two_servers_never_share_a_folder()
    {
        // The first server holds the folder for the whole of this statement, so the second start
        // must fail and name the folder.
        await using (await GameServer.Start(options))
            Assert.Contains(folder, (await Assert.ThrowsAsync<IOException>(() => GameServer.Start(options))).Message);
        // Once the first has ended, the folder must be free again, and the failed start must not
        // have kept it.
        await (await GameServer.Start(options)).DisposeAsync();
    }

    [Fact]
    public async Task A_damaged_database_is_reported_and_left_unchanged()
    {
        await using (var server = await GameServer.Start(options))
            await Player.Login(server, "ada");
        var file = Path.Combine(folder, "accounts.db");
        var bytes = File.ReadAllBytes(file);
        // The fixed seed gives the same damage on each run. Bytes 4096 to 4295 lie behind the
        // header of the SQLite database, so it still looks like a database at first sight.
        new Random(1).NextBytes(bytes.AsSpan(4096, 200));
        File.WriteAllBytes(file, bytes);
        Assert.Contains(file, (await Assert.ThrowsAsync<IOException>(() => GameServer.Start(options))).Message);
        Assert.Equal(bytes, File.ReadAllBytes(file));
    }

    [Fact]
    public async Task Records_of_each_earlier_format_are_converted_once()
    {
        await using var server = await GameServer.Start(options);
        // The number of upgrades that a shelf is given acts as the format of the records it
        // writes. Upgrades beyond that number are applied when a record is read.
        Action<JsonObject>[] upgrades =
        [
            static record => record["NearMisses"] = (int)record["Leaps"]! + 10,
            static record => record["Exhausts"] = (int)record["NearMisses"]! + 10,
        ];
        // The record written is always (1, 0, 0). In format 0 both upgrades run: 1 + 10 = 11, then
        // 11 + 10 = 21. In format 1 only the second runs: 0 + 10 = 10. In format 2 nothing is
        // changed. A wrong start or a repeated step would give other numbers.
        StuntCounts[] read = [new(1, 11, 21), new(1, 0, 10), new(1, 0, 0)];
        for (var format = 0; format <= upgrades.Length; format++)
        {
            new Shelf<StuntCounts>(server.Database, "formats", upgrades[..format]).Put(1, new StuntCounts(1, 0, 0));
            Assert.Equal(read[format], new Shelf<StuntCounts>(server.Database, "formats", upgrades).Find(1));
        }
        // An older server can't understand the record, and must not lose any of it.
        Assert.Throws<IOException>(() => new Shelf<StuntCounts>(server.Database, "formats").Find(1));
    }

    [Fact]
    public async Task On_a_full_disk_players_can_play_and_read_what_was_not_saved()
    {
        await using var server = await GameServer.Start(options);
        using var ada = await Player.Login(server, "ada");
        var scene = await ada.EnterCity(await ada.Create("Ada"));
        // This player uses the account "bo", to which the test returns below with a new login.
        using var cy = await Player.Login(server, "bo");
        await cy.Create("Bo");
        // SQLite doesn't lower this limit below the present size, so the database keeps its pages
        // but can't grow.
        server.Database.Run("PRAGMA max_page_count = 1");
        // The second round shows that a failed batch doesn't stand in the way of the next one.
        for (var i = 0; i < 2; i++)
            Assert.Contains("full", Assert.Throws<RefusedException>(() => server.Database.Together(Fill)).Message);
        // Outside of Together, the roles written before the refusal remain, so this really uses up
        // the space.
        Assert.Throws<RefusedException>(Fill);
        // Fill the last free space as well.
        for (var i = 0; i < 100; i++)
            Assert.Throws<RefusedException>(Fill);
        var (kind, body) = await cy.AskRaw(LogicCmd.AvatarEdit,
            new AvatarEditReq { EditType = EditAvatarType.Create, Avatar = new Avatar { Name = "Cy", Gender = 2 } });
        Assert.Equal(MessageKind.Error, kind);
        Assert.Contains("full", System.Text.Encoding.UTF8.GetString(body));
        ada.Walk(new Vector3(scene.SelfInfo!.Transform!.Position!.X + 1, 0, scene.SelfInfo.Transform.Position.Z));
        // The answer shows that the server still serves Ada after she has moved on a full disk.
        await ada.Ask(GatewayCmd.PingToGateway, new Ping());
        // From now on, the database accepts no writes at all.
        server.Database.Run("PRAGMA query_only = ON");
        // The account exists already, so this login must work without a write. The single role
        // proves that the refused "Cy" left nothing behind.
        using var bo = await Player.Login(server, "bo");
        var role = Assert.Single((await bo.Ask(LogicCmd.UserAvatar, new UserAvatarReq())).UserAvatar!.AvatarList);
        await bo.EnterCity(role.AvatarId);
        Assert.Empty((await bo.Wait(frame => frame.Players.Exists(player => player.EntityId == scene.EntityId)))
            .Players.Find(player => player.EntityId == scene.EntityId)!.BaseInfo!.PartList);
        // An account that is new needs a write, so here the database's own complaint must reach
        // the client.
        Assert.Contains("readonly",
            (string?)(await Player.Post(server, "/taptap_login", new { kid = "c", mac_key = "c", unionid = "cy" }))["msg"]);

        // Ends with the exception of the first role that doesn't fit. Random names keep the roles
        // from being refused as duplicates.
        void Fill()
        {
            for (var i = 0; i < 1000; i++)
                server.Roles.Create(new Role(0, 1, $"{Random.Shared.Next():x}", 1));
        }
    }

    /// <summary>The log is on the full disk, too.</summary>
    [Fact]
    public async Task On_a_full_disk_the_server_keeps_running_and_players_can_leave()
    {
        // Each write to /dev/full fails as on a full disk, so every line the server logs to its
        // error output meets that failure.
        using var server = new ServerProcess(folder, "--port 0 --web-port 0 2>/dev/full");
        var (web, _) = await server.Addresses();
        using var ada = await Player.Login(web, "ada");
        await ada.EnterCity(await ada.Create("Ada"));
        ulong entity;
        using (var bo = await Player.Login(web, "bo"))
        {
            entity = (await bo.EnterCity(await bo.Create("Bo"))).EntityId;
            // Ada must have seen Bo before he leaves, or his removal would tell nothing.
            await ada.Wait(frame => frame.Players.Exists(player => player.EntityId == entity));
        }
        await ada.Wait(frame => frame.RemoveEntity.Contains(entity));
        Assert.True(server.Lives);
    }

    [Fact]
    public async Task Unreadable_notices_change_nothing()
    {
        await using var server = await GameServer.Start(options);
        using var ada = await Player.Login(server, "ada");
        var file = Path.Combine(folder, "notices.json");
        Write("""{ "Marquee": "Rain!" }""");
        Assert.Equal("Rain!", (await ada.Hear()).Item2);
        File.Delete(file);
        // A folder in place of the notices can't be read as a file, which also holds for a user
        // with all rights.
        Directory.CreateDirectory(file);
        clock.Turn(TimeSpan.FromSeconds(2));
        clock.Turn(TimeSpan.FromSeconds(2));
        Assert.Equal("Rain!", await Notice());
        Directory.Delete(file);
        // A field that is null counts as missing.
        Write("""{ "Marquee": null, "Closed": null, "Announcement": null, "News": null, "LatestVersion": null }""");
        Assert.Null((await ada.Hear()).Item2);
        Assert.Equal("", await Notice());
        // A null in Closed or LatestVersion must not keep anybody from logging in.
        await Player.Login(server, "bo");
        Write("""{ "Marquee": "Sun!" }""");
        Assert.Equal("Sun!", (await ada.Hear()).Item2);

        void Write(string notices)
        {
            // The turn of the clock makes the server notice the change, so Write has to be used
            // for each new text.
            File.WriteAllText(file, notices);
            clock.Turn(TimeSpan.FromSeconds(2));
        }

        async Task<string> Notice() => (string)(await Player.Post(server, "/notice", new { }))["marquee"]!;
    }

    [Fact]
    public async Task An_error_in_the_web_services_is_logged()
    {
        var faults = new System.Collections.Concurrent.ConcurrentQueue<string>();
        // Only entries that carry an exception are collected. They may come from other threads,
        // hence the concurrent queue.
        Log.Written += (_, text, fault) =>
        {
            if (fault != null)
                faults.Enqueue(text);
        };
        await using var server = await GameServer.Start(options);
        // Without its table, the next login fails inside the server, although the request itself
        // is valid.
        server.Database.Run("ALTER TABLE accounts RENAME TO nowhere");
        Assert.Equal(HttpStatusCode.InternalServerError, await Login("""{ "kid": "a", "mac_key": "b", "unionid": "c" }"""));
        Assert.Contains("/taptap_login", Assert.Single(faults));
        // An invalid request isn't an error of the server.
        Assert.Equal(HttpStatusCode.BadRequest, await Login("nonsense"));
        Assert.Single(faults);

        async Task<HttpStatusCode> Login(string body) =>
            (await HttpProxy.Client.PostAsync(server.WebAddress + "/taptap_login",
                new StringContent(body, null, "application/json"))).StatusCode;
    }

    /// <summary>The reason is reported in one line, which blames another server, a port or a folder only if that is the reason.</summary>
    [Theory]
    [InlineData("refused-words.txt", "")]
    [InlineData("accounts.db", "")]
    [InlineData("certificate.pfx", "--address 0.0.0.0 ")]
    public async Task A_server_that_cannot_start_reports_the_reason(string inTheWay, string address)
    {
        // A folder with the name of a needed file makes it impossible to open or create that file.
        Directory.CreateDirectory(Path.Combine(folder, inTheWay));
        Assert.Contains(inTheWay, await WhyNot($"{address}--port 0 --web-port 0"));
        Directory.Delete(Path.Combine(folder, inTheWay));
        // Only the certificate is tried again as an empty file, which can't hold one. SQLite would
        // take an empty file as a new database.
        if (address == "")
            return;
        File.WriteAllText(Path.Combine(folder, inTheWay), "");
        Assert.Contains(inTheWay, await WhyNot($"{address}--port 0 --web-port 0"));
    }

    [Theory]
    [InlineData("--port {0} --web-port 0")]
    [InlineData("--port 0 --web-port {0}")]
    public async Task A_port_in_use_is_reported(string line)
    {
        // Port 0 lets the system pick a free port, which this listener then holds while the server
        // tries to start.
        using var other = new TcpListener(IPAddress.Loopback, 0);
        other.Start();
        var port = $"{((IPEndPoint)other.LocalEndpoint).Port}";
        Assert.Contains(port, await WhyNot(string.Format(line, port)));
    }

    /// <summary>
    /// Runs a server that must fail to start and returns its error output, after checking that it
    /// is one line without a guess at the cause.
    /// </summary>
    async Task<string> WhyNot(string line)
    {
        using var server = new ServerProcess(folder, line);
        var fault = await server.Fault();
        Assert.Single(fault.Split('\n', StringSplitOptions.RemoveEmptyEntries));
        Assert.DoesNotContain("Perhaps", fault);
        return fault;
    }
}
