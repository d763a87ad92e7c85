using System.Numerics;
using System.Text;
using Engine.Assets;
using Engine.Drawing;

namespace GameTests;

public sealed class EffectTests
{
    const string Ball = "Ball.prefab", Flash = "Flash.prefab";

    readonly ManualClock clock = new();
    readonly GameLoop loop;

    public EffectTests() => loop = new GameLoop(clock);

    [Fact]
    public async Task An_effect_is_freed_once_for_each_use_and_playing_allocates_nothing()
    {
        Graphics.DrawWith(new NullDrawer());
        loop.Render += Graphics.DrawFrame;
        AssetStore.Open("Test", new Memory());
        await ObjectPoolUtility.CreateInstance();
        await EffectManager.CreateInstance();
        // Loads both effects beforehand, so that they start at once.
        foreach (var path in new[] { Ball, Flash })
            ObjectPoolUtility.Instance.Free(ObjectPoolUtility.Instance.LoadGameObjectSync(path));

        // The effect lives as long as its particles.
        var first = await EffectManager.PlayWithAutoFree(Ball, position: new Vector3(1, 2, 3));
        var control = first.Control!;
        Assert.Equal((new Vector3(1, 2, 3), 1500), (control.Transform.Position, control.freeTimeMillSecond));
        Run(1.4f);
        Assert.NotNull(first.Control);
        Run(0.3f);
        Assert.Null(first.Control);

        // The copy is reused for another effect. Neither the old handle nor a late free may disturb that.
        var told = "";
        var second = await EffectManager.GetAsync(Ball);
        Assert.Same(control, second.Control);
        EffectManager.Free(first);
        EffectManager.Free(second, 200, () => told += "first ");
        EffectManager.Free(second, 500, () => told += "second ");
        Run(0.3f);
        var third = await EffectManager.GetAsync(Ball);
        Run(0.5f);
        Assert.Same(control, third.Control);
        Assert.Equal("first ", told);

        // An effect is freed some time after its transitions have ended. It then gets its old look back, because it will be used again.
        var values = new PropertyValues();
        EffectManager.Free(third, 200, null, new MaterialTransition(values, "_Share", 1, 0, 0.5f));
        Run(0.6f);
        Assert.Equal(0, values.Get(Property.Id("_Share")).X);
        Assert.NotNull(third.Control);
        Run(0.3f);
        Assert.Equal((null, 1), (third.Control, values.Get(Property.Id("_Share")).X));

        // At the limit the oldest effect ends for the next one.
        var flashes = new List<Effect>();
        for (var i = 0; i < 5; i++)
            flashes.Add(await EffectManager.PlayWithAutoFree(Flash, limitNum: 3));
        Assert.Equal([false, false, true, true, true], flashes.Select(static flash => flash.Control != null));

        // An effect ends when its parent object is destroyed.
        var car = new SceneObject("car");
        var smoke = await EffectManager.PlayWithAutoFree(Ball, car.Transform);
        car.DestroyNow();
        Assert.Null(smoke.Control);
        Assert.Null((await EffectManager.PlayWithAutoFree("Unknown.prefab")).Control);

        Play(2);
        // The runtime itself allocates once when it optimises code, so the best of three rounds counts.
        var least = long.MaxValue;
        for (var part = 0; part < 3; part++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            Play(6);
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        Assert.Equal(0, least);
    }

    [Fact]
    public void A_permanent_effect_pauses_while_no_player_is_near()
    {
        Graphics.DrawWith(new NullDrawer());
        loop.Render += Graphics.DrawFrame;
        var eye = new SceneObject("eye") { Tag = "MainCamera" }.Add<Camera>().Transform;
        var jet = new SceneObject("jet", new SceneObject("fountain").Add<ParticleOptimization>().Transform).Add<Particles>();
        Run(4);
        var usual = jet.Count;
        Assert.InRange(usual, 10, 60);
        eye.Position = new Vector3(0, 0, -20.1f);
        Run(60);
        Assert.False(jet.IsEnabled);
        eye.Position = new Vector3(0, 0, -20);
        Run(1);
        // The effect doesn't make up for the time that it missed.
        Assert.True(jet.IsEnabled && jet.Count < 2 * usual, $"The effect has {jet.Count} particles; {usual} are usual.");
    }

    [Fact]
    public void Particles_carry_objects_while_they_fly()
    {
        Graphics.DrawWith(new NullDrawer());
        loop.Render += Graphics.DrawFrame;
        new SceneObject("eye").Add<Camera>();
        var flock = new SceneObject("flock");
        var particles = flock.Add<Particles>();
        particles.First = 4;
        particles.Rate = 0;
        particles.Life = new Vector2(0.5f);
        flock.Add<PrefabEmitter>().Prefabs = [Template.Missing];
        Run(0.2f);
        Assert.Equal(4, flock.Transform.Children.Count);
        // One copy is destroyed, and nothing replaces it.
        flock.Transform.Children[0].Object.DestroyNow();
        Run(0.1f);
        Assert.Equal(3, flock.Transform.Children.Count);
        Run(0.5f);
        Assert.DoesNotContain(flock.Transform.Children, static child => child.Object.IsActive);
        // New particles get new copies.
        particles.Burst(3);
        Run(0.1f);
        Assert.Equal(3, flock.Transform.Children.Count);
        Assert.All(flock.Transform.Children, static child => Assert.True(child.Object.IsActive));
    }

    void Play(int rounds)
    {
        for (var round = 0; round < rounds; round++)
        {
            for (var i = 0; i < 50; i++)
                EffectManager.PlayWithFreeTime(Ball, 0.5f).Forget();
            Run(0.6f);
        }
    }

    void Run(float seconds)
    {
        for (; seconds > 0; seconds -= 0.05f)
        {
            clock.Advance(0.05);
            loop.Step();
        }
    }

    sealed class Memory : IAssetSource
    {
        static readonly Dictionary<string, string> files = new()
        {
            [Ball] = """
                { "name": "Ball", "components": [
                    { "$type": "Particles", "First": 5, "Life": [0.8, 1.5] }, { "$type": "Lamp", "Life": 0.5 }] }
                """,
            [Flash] = """{ "name": "Flash" }""",
        };

        public AssetInfo? Find(string address) => files.ContainsKey(address) ? new AssetInfo(address, "template", 100, "1") : null;

        public Stream Open(string address) => new MemoryStream(Encoding.UTF8.GetBytes(files[address]));

        public IEnumerable<string> List(string prefix) => files.Keys;
    }
}
