using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// <summary>
/// Holds all scenes and runs their frames, 30 times a second. Each frame tells every client what has changed around its player.
/// </summary>
sealed class Universe : IAsyncDisposable
{
    internal const int FramesPerSecond = 30;

    /// <summary>Frames between two messages with the time of day; clients compute the time in between.</summary>
    const int TimeInterval = 10 * FramesPerSecond;

    /// <summary>Frames between two times at which positions are saved.</summary>
    const int SaveInterval = FramesPerSecond;

    /// <summary>Seconds for which a player's last visit to a scene is remembered.</summary>
    const double Memory = 600;

    readonly GameServer server;
    readonly TimeProvider clock;
    readonly DayTime day;
    readonly Dictionary<SceneKey, Scene> open = [];

    /// <summary>All scenes, including those that have ended but still have players in them.</summary>
    readonly List<Scene> scenes = [];

    /// <summary>For each role that was in a scene a while ago, how the last visit ended.</summary>
    readonly Dictionary<ulong, Past> before = [];

    readonly CancellationTokenSource closing = new();
    Task life = Task.CompletedTask, writing = Task.CompletedTask;
    ulong frame, lastEntity = 1000, lastScene;

    /// <summary>True if the positions couldn't be written at the last attempt, so that the error is logged only once.</summary>
    bool isForgetful;

    internal Universe(GameServer server, int? seed)
    {
        Random = seed is { } number ? new(number) : new();
        clock = server.Clock;
        day = new(server.Database, server.Clock);
        Ways = new(server.Clock, perSecond: 1, Moves.Latest);
        this.server = server;
        City = new City(this, server.Tables);
        Add(City);
    }

    /// <summary>Lock that guards all scenes and everything in them. While a thread holds it, no frame runs.</summary>
    internal Lock Door { get; } = new();

    /// <summary>Source of everything random in the game. Not thread-safe: lock Door before using it.</summary>
    internal Random Random { get; set; }

    /// <summary>
    /// Limits how far players can move, by role ID. Each reported movement costs the seconds that it takes at the highest possible speed.
    /// </summary>
    internal Budgets<ulong> Ways { get; }

    internal TimeInfo Time => day.Now;

    /// <summary>Time in seconds on the server's clock, which never jumps. It has no fixed starting point.</summary>
    internal double Now => clock.GetElapsedTime(0).TotalSeconds;

    /// <summary>Unix time in milliseconds.</summary>
    internal long Stamp => clock.GetUtcNow().ToUnixTimeMilliseconds();

    /// <summary>Returns a new number for a player or another entity.</summary>
    internal ulong NewEntity() => Interlocked.Increment(ref lastEntity);

    internal ulong NewScene() => Interlocked.Increment(ref lastScene);

    internal City City { get; }

    /// <summary>The ground of the city, and of its copies for matches.</summary>
    internal Ground Ground => server.Tables.Ground;

    /// <summary>Number of scenes.</summary>
    internal int Count => scenes.Count;

    /// <summary>All players in scenes. Lock Door before reading them.</summary>
    internal IEnumerable<Citizen> Citizens => scenes.SelectMany(static scene => scene.Citizens);

    /// <summary>Returns the running scene with this key, or null.</summary>
    internal Scene? Find(SceneKey key) => open.GetValueOrDefault(key);

    /// <summary>
    /// Returns the running scene with this key, or creates it. Null if no feature can create it. An empty scene then stays open for the
    /// player who is on the way.
    /// </summary>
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
                Log.Exception(exception, $"{key} can't be created");
                return null;
            }
        }
    }

    /// <summary>Closes a scene for new players and sends those inside back into the city.</summary>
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

    /// <summary>
    /// Returns how the player's last visit to any scene ended. Null if that is too long ago. Lock Door before calling it.
    /// </summary>
    internal Past? FindBefore(Role role) => before.GetValueOrDefault(role.Id);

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
            before[citizen.Role.Id] = new Past(citizen, Now);
            foreach (var feature in server.Features)
                feature.Leave(citizen);
            server.Roles.Save(citizen.Role);
            if (session.HasEnded && citizen.Next == null)
                citizen.Scene.Lose(citizen);
        }
    }

    /// <summary>Takes the player out of the scene when the connection has ended or is about to.</summary>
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

    /// <summary>Starts running frames.</summary>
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
                Log.Exception(exception, "A frame of the server has failed");
            }
        }
    }

    /// <summary>Runs one frame. Tests call it if the server doesn't run by itself.</summary>
    internal void Tick()
    {
        lock (Door)
        {
            frame++;
            foreach (var feature in server.Features)
                feature.Tick();
            // Scenes may be added meanwhile, but are removed only here.
            for (var i = scenes.Count - 1; i >= 0; i--)
            {
                Tick(scenes[i]);
                if (scenes[i].IsOver)
                    Forget(scenes[i]);
            }
            if (frame % SaveInterval == 0)
                foreach (var (role, last) in before)
                    if (Now - last.Until > Memory)
                        before.Remove(role);
        }
        // Positions are saved on another thread, so that no frame waits for the disk.
        if (frame % SaveInterval == 0 && writing.IsCompleted)
            writing = Task.Run(Write);
    }

    /// <summary>Runs one frame of a scene. Exceptions are logged, so that the other scenes go on.</summary>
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
                Log.Exception(exception, $"A frame of scene {scene.Unique}, row {scene.Number}, has failed");
            scene.IsFaulty = true;
        }
    }

    void Forget(Scene scene)
    {
        scenes.Remove(scene);
        foreach (var feature in server.Features)
            feature.Forget(scene);
        // A scene that ends in the same frame in which its last player leaves hasn't cleared its entities yet, and features would refer to
        // its people for ever.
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
                Log.Exception(exception, "The positions of players and the time of day can't be stored");
            isForgetful = true;
        }
    }
}
