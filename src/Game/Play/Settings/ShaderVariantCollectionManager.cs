using Engine.Drawing;

namespace Veyra.Play.Settings;

/// Compiles the shaders of the game before the city is shown, or each would hold up the frame that shows it first.
public static class ShaderVariantCollectionManager
{
    const string SvcListPath = "Config/StartConfig/Generated_ShaderVariants_List.asset";

    /// So all are ready when the title comes, and the splash still moves.
    const int VariantsPerFrame = 4;

    static Task running = Task.CompletedTask;

    /// All were compiled once. What failed is tried again when the title shows the next time.
    public static bool isWarmup { get; private set; }

    /// For the quality of now: another may want others. Once at a time.
    public static Task StartWarmup() => running.IsCompleted ? running = WarmUp() : running;

    static async Task WarmUp()
    {
        var collections = await LoadAllShaderVariantCollections();
        var total = collections.Sum(static collection => collection.variantCount);
        var done = 0;
        foreach (var collection in collections)
        {
            collection.BeginAnew();
            while (!collection.isWarmedUp)
            {
                collection.WarmUpProgressively(VariantsPerFrame);
                EventManager.SendEvent(StartEvents.SetUpdateDownloadingInfo, "#编译着色器", total, done + collection.warmedUpVariantCount);
                await Frame.Next();
            }
            done += collection.variantCount;
        }
        isWarmup = total > 0;
    }

    static async Task<List<ShaderVariantCollection>> LoadAllShaderVariantCollections()
    {
        var collections = new List<ShaderVariantCollection>();
        if (await LoaderManager.LoadAssetAsync<ShaderVariantCollectionList>(SvcListPath) is not { } list)
        {
            MLog.Error?.Log(LogModule.Gameplay + "无法加载ShaderVariantCollectionList: " + SvcListPath);
            return collections;
        }
        foreach (var path in list.svcFilePaths)
            if (await LoaderManager.LoadAssetAsync<ShaderVariantCollection>(path) is { } collection)
                collections.Add(collection);
            else
                MLog.Warning?.Log(LogModule.Gameplay + "无法加载ShaderVariantCollection: " + path);
        return collections;
    }
}
