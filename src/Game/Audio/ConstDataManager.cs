/*
 * Loads the tag table once at start and answers from it which audio material a surface tag stands
 * for. Footsteps ask through the static method, which also works before the load has ended or
 * after it failed.
 */
using Tools.AssetManager;
using Veyra.Framework.Core;
using Veyra.Framework.Manager;
using Veyra.MLogRuntime;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Knows what surfaces sound like, by their tags.
public sealed class ConstDataManager : BaseManager<ConstDataManager>
{
    static TagMapper? _tagMapper;

    /// <summary>
    /// Default is the answer both without a table and for a tag to which the table gives no number.
    /// </summary>
    public static AudioMaterialType GetAudioMaterialType(string rawTag) => (AudioMaterialType)(_tagMapper?.GetAudioTag(rawTag) ?? (int)AudioMaterialType.Default);

    protected override async Task OnInit()
    {
        if (string.IsNullOrEmpty(TagMapperConfig.GetTagMapDataPath()))
        {
            MLog.Error?.Log(LogModule.Gameplay + "ConstDataManager InitTagMapper: The path for TagMapper data is null or empty.");
            return;
        }
        _tagMapper = await LoaderManager.LoadAssetAsync<TagMapper>(TagMapperConfig.GetTagMapDataPath());
        // A failed load is only logged; the game goes on with Default for every tag.
        if (_tagMapper == null)
            MLog.Error?.Log(LogModule.Gameplay + "ConstDataManager InitTagMapper: Failed to load TagMapper, _tagMapper is null.");
        _tagMapper?.InitData();
    }

    protected override void OnShutdown() => _tagMapper = null;
}
