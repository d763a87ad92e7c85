using Engine;
using Veyra.Framework.Manager;
using Veyra.Gameplay.Config;
using Veyra.Gameplay.Extension;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.MLogRuntime;
using Veyra.NetModule;
using SceneObject = Engine.SceneObject;

namespace Veyra.Gameplay.Modules.UI;

/// What the server marks in the world itself, at a place or on an entity.
[StandIn("the colours of marks, and trigger areas")]
public sealed class WorldMarkerControl
{
    /// Null while its template loads.
    readonly Dictionary<uint, SceneObject?> _markerDict = [];
    readonly Dictionary<uint, ulong> _bindSet = [];
    readonly HashSet<uint> _tempSet = [];

    public void Update()
    {
        foreach (var (tag, entityId) in _bindSet)
            if (_markerDict.GetValueOrDefault(tag).Alive() is { } marker && NetEntityManager.TryQueryGameObject(entityId, out var entity))
                marker.Transform.SetPose(entity.Transform.Position, entity.Transform.Rotation);
    }

    public void UpdateWorldMarker(PlayerTagProto netData)
    {
        _tempSet.Clear();
        foreach (var tag in netData.TagInfoList)
        {
            if (tag.MapType != MapType.World || tag.TagType == TagType.AutoDefault)
                continue;
            _tempSet.Add(tag.TagUnique);
            if (!_markerDict.TryGetValue(tag.TagUnique, out var known))
                CreateMarker(tag).Forget();
            else if (tag.TagType == TagType.Position)
                known.Alive()?.Transform.SetPose(tag.Pos.ToVec3(), tag.Rotation.ToQuaternion());
        }
        foreach (var tag in _markerDict.Keys)
            if (!_tempSet.Contains(tag))
                Remove(tag);
    }

    public void ClearData()
    {
        foreach (var tag in _markerDict.Keys)
            Remove(tag);
    }

    /// The message is only good until the first wait.
    async Task CreateMarker(MapTagProto tagInfo)
    {
        var (tag, place, turn, isEntity) = (tagInfo.TagUnique, tagInfo.Pos.ToVec3(), tagInfo.Rotation.ToQuaternion(), tagInfo.TagType == TagType.Entity);
        MLog.Info?.Log(LogModule.Map + (isEntity ? "world marker: create entity marker - entityId: " + tagInfo.EntityId : "world marker: create position marker - tagUnique: " + tag));
        if (!ConfigLoader.LegendInfoMap.TryGetValue(tagInfo.IconType, out var info))
        {
            MLog.Error?.Log(LogModule.Map + "world marker: there is no LegendInfo " + tagInfo.IconType);
            return;
        }
        _markerDict[tag] = null;
        if (isEntity)
            _bindSet[tag] = tagInfo.EntityId;
        var marker = await LoaderManager.InstantiateAsync(info.prefab, place, turn, Vector3.One, null);
        // It may have been taken away meanwhile.
        if (marker != null && _markerDict.ContainsKey(tag))
            _markerDict[tag] = marker;
        else
            marker?.Destroy();
    }

    void Remove(uint tag)
    {
        if (_markerDict.Remove(tag, out var marker))
            marker.Alive()?.Destroy();
        _bindSet.Remove(tag);
    }
}
