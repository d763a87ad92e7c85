using System.Diagnostics;
using ServerTests;
using Veyra.Config;
using Veyra.Protocol;
using Veyra.Server;

namespace FlowTests;

/// <summary>
/// Bots that trade in the real city with a shop, a car dealer, the bank and for homes, while connections break and the server is killed.
/// MINUTES=10 lets them trade for longer.
/// </summary>
public sealed class LedgerTests : IDisposable
{
    const int Traders = 8;

    /// <summary>Number of trades that each bot must have made.</summary>
    const int Enough = 20;

    readonly string data = Directory.CreateTempSubdirectory("ledger").FullName;

    public void Dispose() => Directory.Delete(data, recursive: true);

    [Fact]
    public async Task Trades_are_neither_lost_nor_repeated_when_connections_and_servers_fail()
    {
        FlowContent.Build();
        var tables = new Tables(new ServerOptions(data).PackageFolder);
        var traders = Enumerable.Range(0, Traders).Select(number => new Trader($"Trader {number}", tables)).ToArray();
        var minutes = double.Parse(Environment.GetEnvironmentVariable("MINUTES") ?? "0.1",
            System.Globalization.CultureInfo.InvariantCulture);
        var time = Stopwatch.StartNew();
        for (var isLast = false; !isLast;)
        {
            // The bots need longer on a busy machine.
            isLast = time.Elapsed.TotalMinutes > minutes
                && (traders.All(static trader => trader.Done > Enough) || time.Elapsed.TotalMinutes > minutes + 2);
            // Discard the log, which nobody reads: a full pipe would block the server.
            using var server = new ServerProcess(data, "--port 0 --web-port 0 --console 2>/dev/null");
            var (web, game) = await server.Addresses();
            await Task.WhenAll(traders.Select(trader => trader.Enter(web, game)));
            if (isLast)
                break;
            var killed = new TaskCompletionSource();
            var trading = traders.Select(trader => trader.Trade(killed.Task)).ToArray();
            await Task.WhenAny(Task.WhenAll(trading), Task.Delay(Random.Shared.Next(1000, 2500)));
            killed.SetResult();
            server.Dispose();
            await Task.WhenAll(trading);
        }
        Assert.All(traders, static trader => Assert.True(trader.Done > Enough, $"A bot has made only {trader.Done} trades."));
        TestContext.Current.SendDiagnosticMessage(
            $"{traders.Sum(static trader => trader.Done)} trades, {traders.Sum(static trader => trader.Cuts)} cuts");
    }
}
