/*
 * Maps a surface's tag to the material type its sound needs, by way of a TagMapper asset. OnInit
 * loads the asset and prepares it with InitData, and OnShutdown drops it. Lookups outside that
 * span return Default.
 */
namespace Veyra.World.Audio;

/// Knows what surfaces sound like, by their tags.
public sealed class ConstDataManager : BaseManager<ConstDataManager>
{
    static TagMapper? tagMapper;

    public static AudioMaterialType GetAudioMaterialType(string rawTag) =>
        (AudioMaterialType)(tagMapper?.GetAudioTag(rawTag) ?? (int)AudioMaterialType.Default);

    protected override async Task OnInit()
    {
        // Without a path there is nothing to load, so the mapper stays null and lookups keep
        // answering Default.
        if (string.IsNullOrEmpty(TagMapperConfig.GetTagMapDataPath()))
        {
            MLog.Error?.Log(LogModule.Gameplay + "ConstDataManager InitTagMapper: The path for TagMapper data is null or empty.");
            return;
        }
        tagMapper = await LoaderManager.LoadAssetAsync<TagMapper>(TagMapperConfig.GetTagMapDataPath());
        if (tagMapper == null)
            MLog.Error?.Log(LogModule.Gameplay + "ConstDataManager InitTagMapper: Failed to load TagMapper, _tagMapper is null.");
        // Skipped after a failed load, which is logged but not thrown.
        tagMapper?.InitData();
    }

    protected override void OnShutdown() => tagMapper = null;
}
