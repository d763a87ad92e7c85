/*
 * Lets the game download its files from a local host that passes on those of the server but stops
 * halfway through some of them, and checks that the game reports this in time. SendHalf answers
 * the requests in the background while the test steps the game.
 */
using System.Diagnostics;
using System.Net;
using ServerTests;
using Veyra.Play.Start.Update;
using Veyra.Protocol;

namespace FlowTests;

public sealed class StallTests : IDisposable
{
    static readonly HttpClient http = new();

    readonly string address = $"http://127.0.0.1:{Ports.Next()}";
    readonly HttpListener host = new();

    public void Dispose() => host.Close();

    /// <summary>The host lists its files, but sends only half of each.</summary>
    [Fact]
    public void A_stalled_download_is_reported_soon()
    {
        FlowContent.Build();
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        host.Prefixes.Add(address + "/");
        host.Start();
        _ = SendHalf(server.Address);
        Assert.InRange(GameStart.Patience.TotalSeconds, 5, 20);
        // The real length is checked first and then cut to a tenth: 5 to 20 seconds become 0.5 to
        // 2.
        GameStart.Patience /= 10;
        var time = Stopwatch.StartNew();
        var game = new PlayedGame(null, address);
        game.GoOnUntil(() => game.Message != null);
        Assert.Contains("The game couldn't start.", game.Message);
        Assert.InRange(time.Elapsed.TotalSeconds, 0, 30);
    }

    async Task SendHalf(string server)
    {
        while (host.IsListening && await host.GetContextAsync() is var context)
        {
            var bytes = await http.GetByteArrayAsync(server + context.Request.RawUrl);
            // A last path segment without a dot counts as a bundle: of 1000 bytes, 1000 are
            // announced and 500 sent.
            var isBundle = !context.Request.RawUrl!.Split('/')[^1].Contains('.');
            context.Response.ContentLength64 = bytes.Length;
            await context.Response.OutputStream.WriteAsync(bytes.AsMemory(0, isBundle ? bytes.Length / 2 : bytes.Length));
            await context.Response.OutputStream.FlushAsync();
            // A halved response stays open, so the game waits for the rest instead of seeing the
            // response end.
            if (!isBundle)
                context.Response.Close();
        }
    }
}
