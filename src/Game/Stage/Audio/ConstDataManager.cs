namespace Veyra.Stage.Audio;

/// Knows what surfaces consist of, by their tags.
public sealed class ConstDataManager : BaseManager<ConstDataManager>
{
    /// What the hills consist of, by the number of their ground: short grass, meadow, the shade of groves, rock, and what is dry.
    static readonly AudioMaterialType[] land = [AudioMaterialType.Grass, AudioMaterialType.Grass, AudioMaterialType.Grass,
        AudioMaterialType.Gravel, AudioMaterialType.Dirt];

    static TagMapper? tagMapper;

    public static AudioMaterialType GetAudioMaterialType(string rawTag) =>
        (AudioMaterialType)(tagMapper?.GetAudioTag(rawTag) ?? (int)AudioMaterialType.Default);

    /// What somebody steps on or drives over. The hills are one thing: there the place counts.
    public static AudioMaterialType GetAudioMaterialType(SceneObject? ground, Vector3 place)
    {
        var material = GetAudioMaterialType(ground.Alive()?.Tag ?? "");
        return material == AudioMaterialType.Default && HillLand.GroundAt(place) is { } kind
            ? land[Math.Min(kind, land.Length - 1)] : material;
    }

    protected override async Task OnInit()
    {
        if (string.IsNullOrEmpty(TagMapperConfig.GetTagMapDataPath()))
        {
            MLog.Error?.Log(LogModule.Gameplay + "ConstDataManager InitTagMapper: The path for TagMapper data is null or empty.");
            return;
        }
        tagMapper = await LoaderManager.LoadAssetAsync<TagMapper>(TagMapperConfig.GetTagMapDataPath());
        if (tagMapper == null)
            MLog.Error?.Log(LogModule.Gameplay + "ConstDataManager InitTagMapper: Failed to load TagMapper, _tagMapper is null.");
        tagMapper?.InitData();
    }

    protected override void OnShutdown() => tagMapper = null;
}
