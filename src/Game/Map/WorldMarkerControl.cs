/*
 * Keeps the marks in the world in step with the tag list that the server sends. UpdateWorldMarker
 * treats a message as the whole truth: unknown tags are loaded through CreateMarker, known ones at
 * a position are moved, and what the message doesn't name is removed. Update runs apart from that
 * and carries marks bound to an entity along with it. _markerDict tells which tags are known,
 * _bindSet which of them follow an entity; Remove clears both together.
 */
using Engine;
using Engine.Drawing;
using Veyra.Framework.Manager;
using Veyra.Gameplay.Config;
using Veyra.Gameplay.Extension;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.MLogRuntime;
using Veyra.NetModule;
using SceneObject = Engine.SceneObject;

namespace Veyra.Gameplay.Modules.UI;

/// What the server marks in the world itself, at a place or on an entity.
public sealed class WorldMarkerControl
{
    /// The kind of mark that is stretched over an area.
    const int TriggerArea = 51;

    /// Null while its template loads.
    readonly Dictionary<uint, SceneObject?> _markerDict = [];
    /// <summary>
    /// From tag to entity. It is filled before the mark has loaded, so a tag here may still have no
    /// object.
    /// </summary>
    readonly Dictionary<uint, ulong> _bindSet = [];
    /// <summary>
    /// The tags of the message at hand, kept as a field only to be reused; it means nothing between
    /// calls.
    /// </summary>
    readonly HashSet<uint> _tempSet = [];

    /// <summary>
    /// While the mark is loading, or the entity can't be found, nothing is moved: a mark stays at
    /// its last pose.
    /// </summary>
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
            // Tags skipped above never get here, so one that changes to such a kind is removed by
            // the loop below.
            _tempSet.Add(tag.TagUnique);
            if (!_markerDict.TryGetValue(tag.TagUnique, out var known))
                CreateMarker(tag).Forget();
            else if (tag.TagType == TagType.Position)
                known.Alive()?.Transform.SetPose(tag.Pos.ToVec3(), tag.Rotation.ToQuaternion());
        }
        // Dictionary.Remove leaves a running enumeration valid on current .NET. Adding a key in
        // this loop would not.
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
        var (tag, place, turn, size) = (tagInfo.TagUnique, tagInfo.Pos.ToVec3(), tagInfo.Rotation.ToQuaternion(), Vector3.One);
        var (isEntity, color) = (tagInfo.TagType == TagType.Entity, (ConfigEnum.CfgColor)tagInfo.IconColor);
        MLog.Info?.Log(LogModule.Map + (isEntity ? "world marker: create entity marker - entityId: " + tagInfo.EntityId : "world marker: create position marker - tagUnique: " + tag));
        if (!ConfigLoader.LegendInfoMap.TryGetValue(tagInfo.IconType, out var info))
        {
            // Nothing has been recorded yet, so the next message with this tag tries again.
            MLog.Error?.Log(LogModule.Map + "world marker: there is no LegendInfo " + tagInfo.IconType);
            return;
        }
        // The trigger's own data replaces pose and size from the message; when it isn't known, the
        // message's pose and a size of one remain.
        if (tagInfo.IconType == TriggerArea && DataManager.TryQuery(tagInfo.EntityId, out AreaTriggerData? area) && area.Transform is { } there)
            (place, turn, size) = (there.Position, Angles.ToRotation(there.EulerAngle), SizeOf(area.AreaShape));
        // This runs before the first wait, so the entry is there when the caller goes on, and the
        // same tag doesn't start a second load.
        _markerDict[tag] = null;
        if (isEntity)
            _bindSet[tag] = tagInfo.EntityId;
        var marker = await LoaderManager.InstantiateAsync(info.prefab, place, turn, size, null);
        // It may have been taken away meanwhile, and even come again.
        if (marker == null || !_markerDict.TryGetValue(tag, out var other) || other != null)
        {
            // If a tag was removed and came again, two loads are under way: the first to end fills
            // the entry, the second finds it filled and destroys its own object.
            marker?.Destroy();
            return;
        }
        _markerDict[tag] = marker;
        SetMarkColor(marker, color);
    }

    /// Without a colour it stays as it was made.
    static void SetMarkColor(SceneObject marker, ConfigEnum.CfgColor colorId)
    {
        // The mesh is looked for on the first child, so a template needs one as soon as its colour
        // is known.
        if (ConfigBuilder.commonColor.TryGetValue(colorId, out var color) && marker.Transform.Children[0].Object.Get<MeshRenderer>() is { } shape)
            (shape.Values ??= new()).Set(Property.BaseColor, color);
    }

    /// <summary>
    /// Full extents, assuming a template of size one: a cylinder of radius 2 and height 3 gives (4,
    /// 3, 4).
    /// </summary>
    static Vector3 SizeOf(AreaTriggerShapeInfoData? shape) => shape switch
    {
        { Cuboid: { } box } => new Vector3(box.Width, box.Height, box.Length),
        { Cylinder: { } round } => new Vector3(round.Radius * 2, round.Height, round.Radius * 2),
        { Sphere: { } ball } => new Vector3(ball.Radius * 2),
        _ => Vector3.One,
    };

    void Remove(uint tag)
    {
        if (_markerDict.Remove(tag, out var marker))
            marker.Alive()?.Destroy();
        _bindSet.Remove(tag);
    }
}
