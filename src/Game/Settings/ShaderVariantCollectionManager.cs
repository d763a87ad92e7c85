using Engine;
using Engine.Drawing;
using Veyra.Framework.Core;
using Veyra.Framework.Manager;
using Veyra.MLogRuntime;

namespace Veyra.Gameplay;

/// Compiles the shaders of the game while the title is shown, or each would hold up the frame that shows it first.
public sealed class ShaderVariantCollectionManager : BaseManager<ShaderVariantCollectionManager>
{
    const string svcListPath = "Config/StartConfig/Generated_ShaderVariants_List.asset";

    /// Without a graphics card one is the work of a whole frame.
    const int variantsPerFrame = 1;

    readonly List<ShaderVariantCollection> _loadedCollections = [];

    /// All are compiled. What failed is tried again when the title shows the next time.
    public static bool isWarmup { get; private set; }

    public static async Task StartWarmup()
    {
        var manager = p_instance!;
        if (!await manager.LoadAllShaderVariantCollections())
            return;
        await manager.WarmupAllCollections();
        isWarmup = true;
    }

    async Task<bool> LoadAllShaderVariantCollections()
    {
        _loadedCollections.Clear();
        if (await LoaderManager.LoadAssetAsync<ShaderVariantCollectionList>(svcListPath) is not { } list)
        {
            MLog.Error?.Log(LogModule.Gameplay + "无法加载ShaderVariantCollectionList: " + svcListPath);
            return false;
        }
        foreach (var path in list.svcFilePaths)
            if (await LoaderManager.LoadAssetAsync<ShaderVariantCollection>(path) is { } collection)
                _loadedCollections.Add(collection);
            else
                MLog.Warning?.Log(LogModule.Gameplay + "无法加载ShaderVariantCollection: " + path);
        return _loadedCollections.Count > 0;
    }

    async Task WarmupAllCollections()
    {
        var (total, done) = (_loadedCollections.Sum(static collection => collection.variantCount), 0);
        foreach (var collection in _loadedCollections)
            while (!collection.isWarmedUp)
            {
                collection.WarmUpProgressively(variantsPerFrame);
                EventManager.SendEvent(EventId.SetUpdateDownloadingInfo, "#编译着色器", total, done + collection.warmedUpVariantCount);
                await Frame.Next();
                if (collection.isWarmedUp)
                    done += collection.variantCount;
            }
    }
}
