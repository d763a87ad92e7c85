using Engine.Drawing;

namespace Veyra.Play.Settings;

/// <summary>Compiles the game's shaders before the city is shown. Otherwise each would delay the first frame that needs it.</summary>
public static class ShaderVariantCollectionManager
{
    const string SvcListPath = "Config/StartConfig/Generated_ShaderVariants_List.asset";

    /// <summary>
    /// Number of shaders compiled in each frame. It is small enough for a smooth splash screen, and large enough for all shaders to be
    /// ready when the title screen opens.
    /// </summary>
    const int VariantsPerFrame = 4;

    static Task running = Task.CompletedTask;

    /// <summary>True once all shaders have been compiled.</summary>
    public static bool isWarmup { get; private set; }

    /// <summary>Compiles the shaders that the current quality needs. Returns the running task if there is one.</summary>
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
