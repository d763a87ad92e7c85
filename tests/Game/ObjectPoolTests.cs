/*
 * Follows copies of one prefab through ObjectPoolUtility: loading, reuse at the limit, freeing and
 * loading again. The prefab comes from an asset source in memory, and frames are run by hand to
 * see what the pool destroys.
 */
using System.Text;
using Engine.Assets;

namespace GameTests;

public class ObjectPoolTests
{
    [Fact]
    public async Task Freed_copies_are_reused_and_so_is_the_oldest_one_at_the_limit()
    {
        Log.Written += (_, _, _) => { };
        var clock = new ManualClock();
        var loop = new GameLoop(clock);
        AssetStore.Open("Test", new Memory());
        await ObjectPoolUtility.CreateInstance();
        var pool = ObjectPoolUtility.Instance;

        var first = pool.LoadGameObjectSync("Ball.prefab", limit: 2)!;
        var second = pool.LoadGameObjectSync("Ball.prefab", limit: 2)!;
        Assert.NotSame(first, second);
        // Both copies are in use and the limit is 2, so the oldest is handed out again.
        Assert.Same(first, pool.LoadGameObjectSync("Ball.prefab", limit: 2));
        pool.Free(second);
        // Freeing twice must not store the copy twice: the first load below gets it, the next one
        // gets another.
        pool.Free(second);
        Assert.False(second.IsActive);
        Assert.Equal("[GameObjectPool]", second.Transform.Parent!.Object.Name);
        Assert.Same(second, pool.LoadGameObjectSync("Ball.prefab"));
        Assert.NotSame(second, pool.LoadGameObjectSync("Ball.prefab"));
        Assert.True(second.IsActiveInTree && second.Transform.Parent == null);

        var stranger = new SceneObject("stranger");
        pool.Free(stranger);
        pool.Free(second);
        // 200 frames of 0.25 s make 50 s of game time. An object the pool did not create is
        // destroyed in that time, while a freed copy is kept.
        for (var frame = 0; frame < 200; frame++)
        {
            clock.Advance(0.25);
            loop.Step();
        }
        Assert.True(stranger.IsDestroyed);
        Assert.False(second.IsDestroyed);
    }

    sealed class Memory : IAssetSource
    {
        static readonly byte[] template = Encoding.UTF8.GetBytes("""{ "name": "Ball" }""");

        public AssetInfo? Find(string address) =>
            address == "Ball.prefab" ? new AssetInfo(address, "template", template.Length, "1") : null;

        public Stream Open(string address) => new MemoryStream(template);

        public IEnumerable<string> List(string prefix) => ["Ball.prefab"];
    }
}
