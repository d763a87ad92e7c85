using ServerTests;
using Veyra.Server;

namespace FlowTests;

/// A game server in this process. It can go away and come back with all that it knew.
sealed class NearServer : IDisposable
{
    readonly string data = Directory.CreateTempSubdirectory("server").FullName;
    GameServer? running;
    int gamePort;

    internal NearServer() => Start(0, 0);

    /// Turned ahead, it lets time pass that the game sleeps through.
    internal TurningClock Clock { get; } = new();

    internal string Address { get; private set; } = "";

    /// The owner's word to all players.
    internal void Say(string notices) => File.WriteAllText(Path.Combine(data, "notices.json"), notices);

    internal void Stop()
    {
        // Its own threads must not wait for the game's main thread.
        if (running is { } old)
            Task.Run(() => old.DisposeAsync().AsTask()).Wait();
        running = null;
    }

    internal void StartAgain() => Start(new Uri(Address).Port, gamePort);

    public void Dispose()
    {
        Stop();
        Directory.Delete(data, recursive: true);
    }

    void Start(int webPort, int port)
    {
        running = Task.Run(() => GameServer.Start(new ServerOptions(data) { WebPort = webPort, GamePort = port, Clock = Clock })).Result;
        (Address, gamePort) = (running.WebAddress, int.Parse(running.GameAddress.Split(':')[^1]));
    }
}
