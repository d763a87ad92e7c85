/*
 * Runs the model pool and the area effects in a game loop with physics, on a clock that Run moves
 * by 0.05 seconds a step. The first case fills the pool from an asset source in memory, puts
 * colliders on a model, drops a ball on it and then frees models with and without delay. Events
 * and callbacks append words to one string, which shows what happened and in which order. The
 * second case plays two effects side by side.
 */
using System.Numerics;
using System.Text;
using Engine.Assets;
using Engine.Physics;

namespace GameTests;

public sealed class ModelTests
{
    const string Crate = "Crate.prefab";

    readonly ManualClock clock = new();
    readonly GameLoop loop;

    public ModelTests()
    {
        loop = new GameLoop(clock);
        PhysicsWorld.RunIn(loop);
    }

    [Fact]
    public async Task Models_are_reused_and_report_contacts()
    {
        AssetStore.Open("Test", new Memory());
        await ObjectPoolUtility.CreateInstance();
        await ModelManager.CreateInstance();
        var told = "";
        var stored = ModelManager.Store(Crate, 2, () => told += "stored ");
        Wait(stored);
        Assert.Equal("stored ", told);
        var model = Get();
        Assert.Equal("Lid", model.GetTransform("Lid")!.Object.Name);
        model.SetLayer(3);
        Assert.Equal(3, model.Get("Body/Lid")!.Object.Layer);

        // The model's lid is solid, and a ball lands on it. The trigger around the model notices the ball.
        var around = model.AddCollider<SphereCollider>(null, isTrigger: true)!;
        ((SphereCollider)around.Get<Collider>()!).Radius = 2;
        var lid = model.AddCollider<BoxCollider>("Body/Lid", isTrigger: false)!;
        // The body is kinematic, so the lid reports contacts but does not fall or give way.
        lid.Object.Add<RigidBody>().IsKinematic = true;
        Assert.Null(model.AddCollider<BoxCollider>("Wheel", isTrigger: false));
        // The trigger may also touch the model's own parts, so only the ball is noted.
        around.TriggerEnter += other => told += other.Object.Name == "ball" ? "ball comes " : "";
        around.TriggerExit += other => told += other.Object.Name == "ball" ? "ball goes " : "";
        lid.ColliderEnter += other => told += other.Object.Name + " lands ";
        lid.ColliderExit += other => told += other.Object.Name + " leaves ";
        Run(0.1f);
        // Drops anything that was reported before the ball exists.
        told = "";
        var ball = new SceneObject("ball");
        // The ball starts outside the trigger's radius of 2 and passes into it before it reaches
        // the lid.
        ball.Transform.Position = new Vector3(0, 4, 0);
        ball.Add<SphereCollider>().Radius = 0.2f;
        ball.Add<RigidBody>();
        Run(2);
        ball.Transform.Position = new Vector3(20, 0, 0);
        Run(0.2f);
        Assert.Equal("ball comes ball lands ball goes ball leaves ", told);

        // A model that is freed with a delay and then at once is freed only once, and the late free doesn't disturb its next user.
        told = "";
        ModelManager.Free(model, 500, () => told += "late ");
        Run(0.2f);
        // The first free is still pending. This one acts at once and takes its place, so "late" is
        // never told.
        ModelManager.Free(model, 0, () => told += "now ");
        Assert.False(model.Object.IsActive);
        // Two are stored, so taking both must bring back the freed one, whichever comes first.
        var (next, other) = (Get(), Get());
        Assert.True(next == model || other == model);
        // Gives the delayed free time to come due while the model is in use again.
        Run(1);
        Assert.True(model.Object.IsActive);
        Assert.Equal("now ", told);

        ModelManager.Free(next, 200, () => told += "next ");
        ModelManager.Free(other, 200, () => told += "other ");
        Run(0.5f);
        Assert.False(next.Object.IsActive || other.Object.IsActive);
        Assert.Contains("next ", told);
        Assert.Contains("other ", told);

        ModelManager.Clear(Crate);
        Assert.NotNull(Get());
        ball.DestroyNow();
    }

    [Fact]
    public async Task An_area_effect_ends_when_it_reports_its_end()
    {
        await AreaEffectManager.CreateInstance();
        var (smoke, fire) = (new Cloud(2), new Cloud(4));
        AreaEffectManager.Play(smoke);
        AreaEffectManager.Play(fire);
        var told = "";
        for (var i = 0; i < 6; i++)
        {
            Run(0.05f);
            told += $"{smoke.Ticks}{(smoke.IsDisposed ? "x" : "")}{fire.Ticks}{(fire.IsDisposed ? "x" : "")} ";
        }
        // Each word is one frame. Smoke ends in its second tick and is disposed in the same frame,
        // 2x, while fire goes on to 4; neither is ticked after that.
        Assert.Equal("11 2x2 2x3 2x4x 2x4x 2x4x ", told);
    }

    /// <summary>
    /// Result blocks the thread that steps the loop, so the model has to come without another
    /// frame.
    /// </summary>
    static ModelControl Get() => ModelManager.GetAsync(Crate).AsTask().Result!;

    void Wait(Task task)
    {
        while (!task.IsCompleted)
            Run(0.05f);
    }

    void Run(float seconds)
    {
        // Run(0.2f) makes four steps; the limit of 0.001 keeps a rounding remainder from adding a
        // fifth.
        for (; seconds > 0.001f; seconds -= 0.05f)
        {
            clock.Advance(0.05);
            loop.Step();
        }
    }

    sealed class Cloud(int length) : IAreaEffectInstance
    {
        internal int Ticks { get; private set; }

        internal bool IsDisposed { get; private set; }

        public bool IsPlaying { get; private set; }

        public void Play() => IsPlaying = true;

        public void Stop() => IsPlaying = false;

        public void Tick(float deltaTime)
        {
            if (++Ticks == length)
                Stop();
        }

        public void Dispose() => IsDisposed = true;
    }

    sealed class Memory : IAssetSource
    {
        static readonly byte[] template =
            Encoding.UTF8.GetBytes("""{ "name": "Crate", "children": [{ "name": "Body", "children": [{ "name": "Lid" }] }] }""");

        /// <summary>
        /// The crate is the one asset here, and null stands for an address that isn't found.
        /// </summary>
        public AssetInfo? Find(string address) => address == Crate ? new AssetInfo(address, "template", template.Length, "1") : null;

        public Stream Open(string address) => new MemoryStream(template);

        public IEnumerable<string> List(string prefix) => [Crate];
    }
}
