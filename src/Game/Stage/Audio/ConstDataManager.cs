namespace Veyra.Stage.Audio;

/// <summary>Determines the material of surfaces by their tags.</summary>
public sealed class ConstDataManager : BaseManager<ConstDataManager>
{
    /// <summary>Materials of the hills, by the number of their ground type: short grass, meadow, forest floor, rock and dry soil.</summary>
    static readonly AudioMaterialType[] land = [AudioMaterialType.Grass, AudioMaterialType.Grass, AudioMaterialType.Grass,
        AudioMaterialType.Gravel, AudioMaterialType.Dirt];

    static TagMapper? tagMapper;

    public static AudioMaterialType GetAudioMaterialType(string rawTag) =>
        (AudioMaterialType)(tagMapper?.GetAudioTag(rawTag) ?? (int)AudioMaterialType.Default);

    /// <summary>Returns the material of the ground. The hills are a single object, so there the material depends on the position.</summary>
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
