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
    readonly Dictionary<SceneKey, Scene> open = [];

    /// With those that have ended and aren't empty yet.
    readonly List<Scene> scenes = [];

    readonly CancellationTokenSource closing = new();
    Task life = Task.CompletedTask, writing = Task.CompletedTask;
    ulong frame, lastEntity = 1000, lastScene;
    bool isForgetful;

    internal Universe(GameServer server, int? seed)
    {
        Random = seed is { } number ? new(number) : new();
        clock = server.Clock;
        day = new(server.Database, server.Clock);
        this.server = server;
        City = new City(this, server.Tables);
        Add(City);
    }

    /// While somebody holds it, all scenes stand still.
    internal Lock Door { get; } = new();

    /// <summary>All that is left to chance. It isn't thread-safe: whoever uses it holds the door.</summary>
    internal Random Random { get; set; }

    internal TimeInfo Time => day.Now;

    /// In seconds, from some moment on.
    internal double Now => clock.GetElapsedTime(0).TotalSeconds;

    /// Unix time in milliseconds.
    internal long Stamp => clock.GetUtcNow().ToUnixTimeMilliseconds();

    /// For whoever, or whatever, comes into a scene.
    internal ulong NewEntity() => Interlocked.Increment(ref lastEntity);

    internal ulong NewScene() => Interlocked.Increment(ref lastScene);

    internal City City { get; }

    /// Of the scenes.
    internal int Count => scenes.Count;

    /// All who are in a scene. Ask with the door in hand.
    internal IEnumerable<Citizen> Citizens => scenes.SelectMany(static scene => scene.Citizens);

    /// The one that runs, if there is any.
    internal Scene? Find(SceneKey key) => open.GetValueOrDefault(key);

    /// The one that runs, or a new one; null when no feature makes it, or not any more. It waits for who is on his way.
    internal Scene? Open(SceneKey key)
    {
        lock (Door)
        {
            if (open.GetValueOrDefault(key) is { } running)
            {
                running.Await();
                return running;
            }
            try
            {
                if (server.Features.Select(feature => feature.Make(key)).FirstOrDefault(static made => made != null) is not { } scene)
                    return null;
                Add(scene);
                return scene;
            }
            catch (Exception exception)
            {
                Log.Exception(exception, $"{key} can't be made");
                return null;
            }
        }
    }

    /// Nobody comes in any more, and all go back into the city.
    internal void Close(Scene scene)
    {
        lock (Door)
        {
            if (!open.Remove(scene.Key))
                return;
            foreach (var citizen in scene.Citizens)
                server.Features.Get<Scenes>().Send(citizen.Role.AccountId, City);
        }
    }

    void Add(Scene scene)
    {
        open.Add(scene.Key, scene);
        scenes.Add(scene);
    }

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
            if (session.HasEnded && citizen.Next == null)
                citizen.Scene.Lose(citizen);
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
            foreach (var scene in scenes)
                foreach (var citizen in scene.People)
                    citizen.Session.Push(what, message);
    }

    /// The frames begin.
    internal void Start() => life = Task.Run(Live);

    public async ValueTask DisposeAsync()
    {
        closing.Cancel();
        await life;
        await writing;
        await server.Features.Get<Scenes>().Travels;
        lock (Door)
            foreach (var scene in scenes)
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

    /// <summary>Makes one frame. A test calls it when the server doesn't run by itself.</summary>
    internal void Tick()
    {
        lock (Door)
        {
            frame++;
            foreach (var feature in server.Features)
                feature.Tick();
            // New ones may come on the way, and none goes but here.
            for (var i = scenes.Count - 1; i >= 0; i--)
            {
                Tick(scenes[i]);
                if (scenes[i].IsOver)
                    Forget(scenes[i]);
            }
        }
        // The frames don't wait for the disk.
        if (frame % SaveInterval == 0 && writing.IsCompleted)
            writing = Task.Run(Write);
    }

    /// What goes wrong in one scene doesn't hold up the others.
    void Tick(Scene scene)
    {
        try
        {
            scene.Age();
            if (!scene.HasEnded)
                foreach (var feature in server.Features)
                    feature.Tick(scene);
            scene.Tell(frame % TimeInterval == 0 ? day.Now : null);
            if (frame % SaveInterval == 0)
                foreach (var citizen in scene.Citizens)
                    if (citizen.Saved != citizen.Role)
                        server.Roles.Save(citizen.Saved = citizen.Role);
            scene.IsFaulty = false;
        }
        catch (Exception exception)
        {
            if (!scene.IsFaulty)
                Log.Exception(exception, $"A frame of scene {scene.Unique}, row {scene.Number}");
            scene.IsFaulty = true;
        }
    }

    void Forget(Scene scene)
    {
        scenes.Remove(scene);
        foreach (var feature in server.Features)
            feature.Forget(scene);
        // One that ends in the frame in which its last one leaves hasn't done so itself: its people would be kept for ever.
        scene.Entities.Clear();
    }

    void Write()
    {
        try
        {
            server.Roles.Write();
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
