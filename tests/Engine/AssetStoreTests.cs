/*
 * Tests how an asset store loads, shares, replaces and unloads assets that refer to each other.
 * Assets are short texts in memory, and NodeLoader turns a text such as "b,c" into a Node that
 * refers to b and c. Load returns at once and its work advances while StepUntil steps the loop,
 * whereas LoadNow is done when it returns. The source's list of opened addresses tells whether an
 * asset was loaded once, again or not at all.
 */
using System.Text;
using Engine.Assets;
using Engine;

namespace EngineTests;

public class AssetStoreTests
{
    readonly GameLoop loop = new(new ManualClock());
    readonly MemoryAssets source = new();
    readonly AssetStore store;
    readonly List<string> log = [];

    public AssetStoreTests()
    {
        store = AssetStore.Open("test", source);
        AssetLoaders.Add(new NodeLoader());
        Log.Written += (_, text, _) => log.Add(text);
    }

    [Fact]
    public void Assets_that_refer_to_each_other_are_loaded_together()
    {
        source.Add("a", "node", "b,c");
        source.Add("b", "node", "a");
        source.Add("c", "node", "");
        var first = store.Load("a");
        var second = store.Load("a");
        Assert.Equal(AssetStatus.Processing, first.Status);
        // An asset that is still loading gives null; the placeholder is only for one that failed.
        Assert.Null(first.Get<Node>());

        StepUntil(() => first.IsDone);

        var a = first.Get<Node>()!;
        Assert.Same(a, second.Get<Node>());
        Assert.Equal(["b", "c"], a.Others.Select(other => other.Name));
        // a and b refer to each other, and the way through b must lead back to the same object.
        Assert.Same(a, a.Others[0].Others[0]);
        Assert.Equal(3, source.Opened.Count);
    }

    [Fact]
    public void Loading_now_overtakes_the_queue()
    {
        source.Add("root", "node", "leaf");
        source.Add("leaf", "node", "");
        var waiting = Enumerable.Range(0, 50).Select(i =>
        {
            source.Add($"other{i}", "node", "leaf");
            return store.Load($"other{i}");
        }).ToArray();

        Assert.Equal("leaf", store.LoadNow("root").Get<Node>()!.Others[0].Name);

        StepUntil(() => waiting.All(handle => handle.IsDone));
        // 50 others, root and leaf make 52: leaf is opened once although 51 nodes need it.
        Assert.Equal(52, source.Opened.Count);
    }

    [Theory]
    [InlineData("missing", "missing can't be loaded: 'test' has no such asset")]
    [InlineData("broken", "broken can't be loaded: no node")]
    [InlineData("strange", "strange can't be loaded: nothing loads the kind 'unheard of'")]
    public void An_asset_that_cannot_be_loaded_is_logged_once_and_replaced(string address, string line)
    {
        source.Add("broken", "node", "!");
        source.Add("strange", "unheard of", "");
        source.Add("user", "node", address);
        // Loading the user already fails on the address, so the direct load after it must not log
        // a second line.
        var user = store.LoadNow("user");
        var handle = store.LoadNow(address);

        Assert.Equal(AssetStatus.Succeed, user.Status);
        Assert.Equal(AssetStatus.Failed, handle.Status);
        // Even a missing asset or an unknown kind gives the placeholder for Node, so it can't
        // depend on the asset's own kind.
        Assert.Same(NodeLoader.Missing, handle.Get<Node>());
        Assert.Same(NodeLoader.Missing, user.Get<Node>()!.Others[0]);
        Assert.Equal([line], log);
    }

    [Fact]
    public void Only_unused_assets_are_unloaded()
    {
        source.Add("a", "node", "b");
        source.Add("b", "node", "");
        var a = store.LoadNow("a");
        var b = store.LoadNow("b");
        b.Release();
        // A second release of the same handle must do nothing. Otherwise it could take away the
        // hold that a has on b.
        b.Release();
        store.UnloadUnused();
        Assert.Same(a.Get<Node>()!.Others[0], store.LoadNow("b").Get<Node>());

        a.Release();
        Assert.Equal(AssetStatus.None, a.Status);
        source.Opened.Clear();
        store.UnloadUnused();
        store.LoadNow("a");
        // b isn't opened again, because the handle from the LoadNow inside the assertion above was
        // not released.
        Assert.Equal(["a"], source.Opened);
    }

    [Fact]
    public void A_release_cancels_pending_loads()
    {
        source.Add("a", "node", "");
        var handle = store.Load("a");
        var called = false;
        handle.Completed += _ => called = true;
        var waiting = Wait();
        handle.Release();
        var again = store.Load("a");
        StepUntil(() => again.IsDone);
        // The await inside Wait throws a cancellation, which puts its task into the canceled
        // state.
        Assert.True(waiting.IsCanceled);
        Assert.False(called);

        async Task Wait() => await handle;
    }

    [Fact]
    public void A_refresh_reloads_changed_assets_and_keeps_broken_ones()
    {
        source.Add("a", "node", "b");
        source.Add("b", "node", "");
        source.Add("c", "node", "");
        var (a, c) = (store.LoadNow("a"), store.LoadNow("c"));
        var kept = c.Get<Node>();
        // Adding an address again replaces its content: a now needs c instead of b, and c can no
        // longer be loaded.
        source.Add("a", "node", "c");
        source.Add("c", "node", "!");
        source.Opened.Clear();
        var changed = new HashSet<string>();
        AssetStore.Changed += address => changed.Add(address);
        store.Refresh();
        // c is announced too, although its reload fails and its old node stays.
        StepUntil(() => changed.Count == 2);
        Assert.Equal(["a", "c"], source.Opened.Order());
        Assert.Same(kept, a.Get<Node>()!.Others[0]);
        Assert.Same(kept, c.Get<Node>());
    }

    void StepUntil(Func<bool> condition) => Assert.True(SpinWait.SpinUntil(() =>
    {
        loop.Step();
        return condition();
    }, TimeSpan.FromSeconds(60)));

    sealed record Node(string Name)
    {
        public Node[] Others = [];
    }

    sealed class NodeLoader : IAssetLoader
    {
        public static readonly Node Missing = new("missing");

        public string Kind => "node";

        public Type AssetType => typeof(Node);

        public object Placeholder => Missing;

        public object Load(AssetFile file)
        {
            var text = Encoding.UTF8.GetString(file.ReadAll());
            if (text == "!")
                throw new InvalidDataException("no node");
            // Without this option an empty text would give one reference with an empty address.
            var others = text.Split(',', StringSplitOptions.RemoveEmptyEntries);
            var node = new Node(file.Address);
            // ToArray makes the calls to Need happen now; left lazy, they would only run inside
            // WhenComplete.
            var needs = others.Select(other => file.Need(other, typeof(Node))).ToArray();
            // In a circle the other nodes may not exist yet during Load, so the references are
            // filled in once all are there.
            file.WhenComplete(() => node.Others = [.. needs.Select(other => (Node)other()!)]);
            return node;
        }
    }
}
