using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// All scenes, and the beat in which they live: thirty times a second everybody hears what has changed around him.
sealed class Universe : IAsyncDisposable
{
    const int FramesPerSecond = 30;

    /// In frames. All else about the time can be worked out from the frames between.
    const int TimeInterval = 10 * FramesPerSecond, SaveInterval = FramesPerSecond;

    readonly GameServer server;
    readonly TimeProvider clock;
    readonly DayTime day;
    readonly Dictionary<int, Scene> scenes;
    readonly CancellationTokenSource closing = new();
    Task life = Task.CompletedTask, writing = Task.CompletedTask;
    ulong frame, lastEntity = 1000;
    bool isForgetful;

    internal Universe(GameServer server)
    {
        clock = server.Clock;
        day = new(server.Database, server.Clock);
        this.server = server;
        scenes = new Scene[] { new City(this, server.Tables), new Room(this) }.ToDictionary(static scene => scene.Number);
    }

    /// While somebody holds it, all scenes stand still.
    internal Lock Door { get; } = new();

    internal TimeInfo Time => day.Now;

    /// Unix time in milliseconds.
    internal long Stamp => clock.GetUtcNow().ToUnixTimeMilliseconds();

    /// For whoever, or whatever, comes into a scene.
    internal ulong NewEntity() => Interlocked.Increment(ref lastEntity);

    /// Null for one that is gone.
    internal Scene? Find(int number) => scenes.GetValueOrDefault(number);

    /// All who are in a scene. Ask with the door in hand.
    internal IEnumerable<Citizen> Citizens => scenes.Values.SelectMany(static scene => scene.Citizens);

    internal void Leave(Session session)
    {
        lock (Door)
        {
            if (session.Citizen is not { } citizen || !citizen.Scene.Remove(citizen))
                return;
            session.Citizen = null;
            foreach (var feature in server.Features)
                feature.Leave(citizen);
            server.Roles.Save(citizen.Role);
        }
    }

    /// Leaves for good.
    internal void End(Session session)
    {
        lock (Door)
        {
            session.HasEnded = true;
            Leave(session);
        }
    }

    internal void TellAll<T>(Command<T> what, T message) where T : PbObj
    {
        lock (Door)
            foreach (var scene in scenes.Values)
                foreach (var citizen in scene.People)
                    citizen.Session.Push(what, message);
    }

    /// The frames begin.
    internal void Open() => life = Task.Run(Live);

    public async ValueTask DisposeAsync()
    {
        closing.Cancel();
        await life;
        await writing;
        lock (Door)
            foreach (var scene in scenes.Values)
                foreach (var citizen in scene.Citizens.ToArray())
                    Leave(citizen.Session);
        Write();
    }

    async Task Live()
    {
        var length = clock.TimestampFrequency / FramesPerSecond;
        var due = clock.GetTimestamp();
        while (!closing.IsCancellationRequested)
        {
            due += length;
            var late = clock.GetTimestamp() - due;
            if (late < 0)
                await Task.Delay(clock.GetElapsedTime(0, -late), clock, closing.Token).ContinueWith(static _ => { }, TaskScheduler.Default);
            else if (late > clock.TimestampFrequency)
                due += late;
            try
            {
                Tick();
            }
            catch (Exception exception)
            {
                Log.Exception(exception, "A frame of the server");
            }
        }
    }

    void Tick()
    {
        lock (Door)
        {
            frame++;
            foreach (var feature in server.Features)
                feature.Tick();
            foreach (var scene in scenes.Values)
            {
                scene.Tell(frame % TimeInterval == 0 ? day.Now : null);
                if (frame % SaveInterval == 0)
                    foreach (var citizen in scene.Citizens)
                        if (citizen.Saved != citizen.Role)
                            server.Roles.Save(citizen.Saved = citizen.Role);
            }
        }
        // The frames don't wait for the disk.
        if (frame % SaveInterval == 0 && writing.IsCompleted)
            writing = Task.Run(Write);
    }

    void Write()
    {
        try
        {
            server.Roles.Write();
            server.Database.Things.Write();
            day.Save();
            isForgetful = false;
        }
        catch (Exception exception)
        {
            if (!isForgetful)
                Log.Exception(exception, "What players do can't be stored");
            isForgetful = true;
        }
    }
}
