/*
 * Loads a text through the loader, releases it and loads it again, to check that a release leaves
 * the asset usable. The loads are asynchronous, so StepUntil steps the game loop until they are
 * done.
 */
using Engine.Assets;
using EngineTests;

namespace GameTests;

public class LoaderTests
{
    readonly GameLoop loop = new(new ManualClock());

    /// <summary>Releasing an asset must not take it away from its other users.</summary>
    [Fact]
    public void A_released_asset_can_be_loaded_again()
    {
        var assets = new MemoryAssets();
        assets.Add("Hello.txt", "text", "hello");
        AssetStore.Default = AssetStore.Open("test", assets);
        TextAsset? got = null;
        var handle = LoaderManager.LoadAssetAsync<TextAsset>("Hello.txt", text => got = text);
        StepUntil(() => got != null);
        LoaderManager.ReleaseAsset(handle);

        Assert.Equal("hello", Load());
        Assert.Equal("hello", Load());
        LoaderManager.UnloadAsset<TextAsset>("Hello.txt");
        AssetStore.Default.UnloadUnused();
        // With the list emptied, one entry afterwards proves that the unload dropped the asset and
        // the source was read again.
        assets.Opened.Clear();
        Assert.Equal("hello", LoaderManager.LoadAssetSync<TextAsset>("Hello.txt")?.Text);
        Assert.Equal(["Hello.txt"], assets.Opened);
    }

    string? Load()
    {
        var load = LoaderManager.LoadAssetAsync<TextAsset>("Hello.txt");
        StepUntil(() => load.IsCompleted);
        return load.Result?.Text;
    }

    /// <summary>
    /// Steps the loop before each check and fails the case after 60 seconds instead of hanging.
    /// </summary>
    void StepUntil(Func<bool> condition) => Assert.True(SpinWait.SpinUntil(() =>
    {
        loop.Step();
        return condition();
    }, TimeSpan.FromSeconds(60)));
}
