/*
 * Sends reports and feedback to a running server over HTTP, then checks both the status codes and
 * the files that end up in its data folder. Each test calls Start first, which sets the address
 * that Send needs; Post and Ask pass through Send and return the status or the answer's text. The
 * server runs on the test's own clock, so limits per hour can be tested without waiting.
 */
using System.Net;
using System.Net.Http.Headers;
using System.Text;
using System.Text.Json.Nodes;
using Veyra.Server;

namespace ServerTests;

public sealed class ReportTests : IDisposable
{
    /// <summary>
    /// This is 1,048,576 bytes. File sizes are multiplied as long, since an int would overflow from
    /// 2048 megabytes on.
    /// </summary>
    const int Megabyte = 1 << 20;

    static readonly HttpClient http = new();

    readonly string folder = Directory.CreateTempSubdirectory("veyra-server").FullName;
    readonly TurningClock clock = new();

    string Kept => Path.Combine(folder, "reports");

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public async Task Reports_are_stored_and_clients_without_a_login_can_send_only_crashes()
    {
        await using var server = await Start();
        using var ada = await Player.Login(server, "ada");
        var proof = $"{ada.Account}:{ada.Token}";
        // The first event claims an address of its own, which the server must replace with the
        // real one. The second holds an escaped line break, which must not split its record in the
        // stored file, where each line is one event.
        const string events = """[{ "content": "跳舞", "ip": "1.2.3.4" }, { "content": "two\nlines" }]""";
        Assert.Equal(HttpStatusCode.OK, await Post("events", events, proof));
        // The encoded dots and slashes must have no say in where the log is stored: below, it is
        // found in the reports folder under the account's number.
        Assert.Equal(HttpStatusCode.OK, await Post("logs/3/20300101/..%2F..%2Fa", "I saw", proof, HttpMethod.Put));
        Assert.Equal(HttpStatusCode.Unauthorized, await Post("events", events));
        Assert.Equal(HttpStatusCode.Unauthorized, await Post("events", events, $"{ada.Account}:{ada.AccessToken}"));
        Assert.Equal(HttpStatusCode.Unauthorized, await Post("logs/a", "I saw", method: HttpMethod.Put));
        // The exact list of stored lines checked below also proves that none of these bodies left
        // an event behind.
        foreach (var nonsense in new[] { "", "{}", "[null]", """[{ "a": 1 }]""", "null of it" })
            Assert.Equal(HttpStatusCode.BadRequest, await Post("events", nonsense, proof));
        // The size limit depends on the kind of report: 70,000 bytes are too many for events, but
        // 200,000 are fine for a crash.
        Assert.Equal(HttpStatusCode.RequestEntityTooLarge, await Post("events", new string(' ', 70_000), proof));
        Assert.Equal(HttpStatusCode.OK, await Post("crashes", new string('x', 200_000)));

        var lines = File.ReadAllLines(Directory.GetFiles(Kept, "*.events.jsonl").Single())
            .Select(static line => JsonNode.Parse(line)!).ToArray();
        Assert.Equal(["跳舞", "two\nlines"], lines.Select(static line => (string)line["content"]!));
        Assert.All(lines, line => Assert.Equal(($"{ada.Account}", "127.0.0.1"), ((string)line["account"]!, (string)line["ip"]!)));
        Assert.Equal("I saw", File.ReadAllText(Directory.GetFiles(Kept, $"*.{ada.Account}.log").Single()));
        // One file each for the events, the log and the crash; the refused requests created none.
        Assert.Equal(3, Directory.GetFiles(Kept).Length);
    }

    [Fact]
    public async Task An_address_can_send_ten_crash_reports_per_hour()
    {
        await using var server = await Start();
        for (var i = 0; i < 10; i++)
            Assert.Equal(HttpStatusCode.OK, await Post("crashes", "boom"));
        Assert.Equal(HttpStatusCode.TooManyRequests, await Post("crashes", "boom"));
        clock.Turn(TimeSpan.FromHours(1));
        Assert.Equal(HttpStatusCode.OK, await Post("crashes", "boom"));
    }

    /// <summary>The large files take no room on the disk, since nothing is written into them.</summary>
    [Fact]
    public async Task The_oldest_reports_are_deleted_first()
    {
        Directory.CreateDirectory(Kept);
        // The names begin with the date, so sorting them puts the oldest first. The files add up
        // to 510 megabytes. Deleting the first leaves 500, which must still be too much, and
        // deleting the second leaves 250, which may stay beside the new crash report. That makes
        // the two files expected at the end.
        foreach (var (name, size) in new[] { ("2001-01-01_00.a", 10), ("2001-01-02_00.a", 250), ("2001-01-03_00.a", 250) })
            using (var file = File.Create(Path.Combine(Kept, name)))
                file.SetLength((long)size * Megabyte);
        await using var server = await Start();
        Assert.Equal(HttpStatusCode.OK, await Post("crashes", "boom"));
        var left = Directory.GetFiles(Kept).Select(Path.GetFileName).Order().ToArray();
        Assert.Equal("2001-01-03_00.a", left[0]);
        Assert.Equal(2, left.Length);
    }

    [Fact]
    public async Task Feedback_is_stored_with_its_pictures_up_to_ten_times_a_day()
    {
        await using var server = await Start();
        using var ada = await Player.Login(server, "ada");
        var proof = $"{ada.Account}:{ada.Token}";
        // The user number isn't the sender's, and the second picture lies outside the feedback
        // folder. The stored report must name the account from the proof and keep only the
        // uploaded picture.
        const string written = """{ "UserId": 999, "Type": 0, "Content": "路灯不亮", "Medias": ["PICTURE", "../../veyra.db"] }""";
        // The two dots cancel the "reports" part that Send puts before each path, so this reaches
        // /platform/feedback/.
        Assert.Equal(HttpStatusCode.Unauthorized, await Post("../platform/feedback/", written));
        Assert.Equal(HttpStatusCode.Unauthorized, await Post("../platform/feedback/upload", "GIF89a"));

        // A refused upload is recognised by the code in the answer's body, not by its status. The
        // next one passes because its text begins like a GIF file.
        var refused = JsonNode.Parse(await Ask("../platform/feedback/upload", "#!/bin/sh", proof))!;
        Assert.Equal(1, (int)refused["code"]!);
        var taken = JsonNode.Parse(await Ask("../platform/feedback/upload", "GIF89a of a lamp", proof))!;
        var picture = (string)taken["data"]!["path"]!;
        var folder = Path.Combine(this.folder, "feedback");
        Assert.Equal("GIF89a of a lamp", File.ReadAllText(Path.Combine(folder, picture)));

        // Refused posts don't use up the day's allowance: after these four, ten more are still
        // accepted.
        foreach (var nonsense in new[] { "", "[]", "null", """{ "Content": " " }""" })
            Assert.Equal(HttpStatusCode.BadRequest, await Post("../platform/feedback/", nonsense, proof));
        for (var i = 0; i < 10; i++)
            Assert.Equal(HttpStatusCode.OK, await Post("../platform/feedback/", written.Replace("PICTURE", picture), proof));
        Assert.Equal(HttpStatusCode.TooManyRequests, await Post("../platform/feedback/", written, proof));

        var files = Directory.GetFiles(folder, "*.json");
        var report = JsonNode.Parse(File.ReadAllText(files[0]))!;
        Assert.Equal(10, files.Length);
        Assert.Equal((ada.Account, "路灯不亮"), ((ulong)report["Account"]!, (string)report["Content"]!));
        Assert.Equal(picture, (string)report["Medias"]!.AsArray().Single()!);
    }

    string address = "";

    async Task<GameServer> Start()
    {
        // With port 0 the system picks free ports, so the address is known only after the start.
        var server = await GameServer.Start(new ServerOptions(folder) { GamePort = 0, WebPort = 0, Clock = clock });
        address = server.WebAddress;
        return server;
    }

    async Task<HttpStatusCode> Post(string path, string text, string? proof = null, HttpMethod? method = null) =>
        (await Send(path, text, proof, method)).Status;

    async Task<string> Ask(string path, string text, string proof) => (await Send(path, text, proof)).Answer;

    /// <summary>
    /// Without a proof, the request carries no Authorization header. An error status is returned
    /// like any other, for the caller to compare.
    /// </summary>
    async Task<(HttpStatusCode Status, string Answer)> Send(string path, string text, string? proof, HttpMethod? method = null)
    {
        using var request = new HttpRequestMessage(method ?? HttpMethod.Post, $"{address}/reports/{path}")
            { Content = new ByteArrayContent(Encoding.UTF8.GetBytes(text)) };
        request.Headers.Authorization = proof == null ? null : new AuthenticationHeaderValue("Bearer", proof);
        using var answer = await http.SendAsync(request);
        return (answer.StatusCode, await answer.Content.ReadAsStringAsync());
    }
}
