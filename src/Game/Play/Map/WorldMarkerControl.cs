using Engine.Drawing;
using Veyra.Config;
using Veyra.Protocol;
using SceneObject = Engine.SceneObject;

namespace Veyra.Play.Map;

/// <summary>Creates the marks in the world that the server asks for, at places or on entities.</summary>
public sealed class WorldMarkerControl
{
    /// <summary>Type of a mark that covers an area.</summary>
    const int TriggerArea = 51;

    /// <summary>Horizontal distance in metres from the camera within which pins are hidden, because they would cover the view.</summary>
    const float TooNear = 2.8f;

    /// <summary>Distance in metres within which several objects share a pin.</summary>
    const float Beside = 1;

    /// <summary>Marks by id; null while they are loading.</summary>
    readonly Dictionary<uint, SceneObject?> markerDict = [];
    readonly Dictionary<uint, ulong> bindSet = [];
    readonly HashSet<uint> tempSet = [];
    readonly List<Vector3> pinned = [];

    public void Update()
    {
        pinned.Clear();
        foreach (var (tag, entityId) in bindSet)
            if (markerDict.GetValueOrDefault(tag).Alive() is { } marker && NetEntityManager.TryQueryGameObject(entityId, out var entity))
            {
                var place = entity.Transform.Position;
                marker.Transform.SetPose(place, entity.Transform.Rotation);
                entity.Get<NetObject>()?.Reserve();
                var isSeen = (Camera.Main is not { } eye || ((eye.Transform.Position - place) with { Y = 0 }).Length() > TooNear)
                    && !HasPin(place);
                if (isSeen)
                    pinned.Add(place);
                if (marker.IsActive != isSeen)
                    marker.IsActive = isSeen;
            }
    }

    bool HasPin(Vector3 place)
    {
        foreach (var other in pinned)
            if (Vector3.DistanceSquared(place, other) < Beside * Beside)
                return true;
        return false;
    }

    public void UpdateWorldMarker(PlayerTagProto netData)
    {
        tempSet.Clear();
        foreach (var tag in netData.TagInfoList)
        {
            if (tag.MapType != MapType.World || tag.TagType == TagType.AutoDefault)
                continue;
            tempSet.Add(tag.TagUnique);
            if (!markerDict.TryGetValue(tag.TagUnique, out var known))
                CreateMarker(tag).Forget();
            else if (tag.TagType == TagType.Position)
                known.Alive()?.Transform.SetPose(tag.Pos.ToVec3(), tag.Rotation.ToQuaternion());
        }
        foreach (var tag in markerDict.Keys)
            if (!tempSet.Contains(tag))
                Remove(tag);
    }

    public void ClearData()
    {
        foreach (var tag in markerDict.Keys)
            Remove(tag);
    }

    /// <summary>Creates a mark. Reads the whole message before the first await, because the network layer reuses it.</summary>
    async Task CreateMarker(MapTagProto tagInfo)
    {
        var tag = tagInfo.TagUnique;
        var place = tagInfo.Pos.ToVec3();
        var turn = tagInfo.Rotation.ToQuaternion();
        var size = tagInfo.IconType == TriggerArea && tagInfo.Scale > 0 ? new Vector3(tagInfo.Scale, 1, tagInfo.Scale) : Vector3.One;
        var isEntity = tagInfo.TagType == TagType.Entity;
        var color = (ConfigEnum.CfgColor)tagInfo.IconColor;
        MLog.Info?.Log(LogModule.Map + (isEntity ? "world marker: create entity marker - entityId: " + tagInfo.EntityId
            : "world marker: create position marker - tagUnique: " + tag));
        if (!ConfigLoader.LegendInfoMap.TryGetValue(tagInfo.IconType, out var info))
        {
            MLog.Error?.Log(LogModule.Map + "world marker: there is no LegendInfo " + tagInfo.IconType);
            return;
        }
        if (tagInfo.IconType == TriggerArea && DataManager.TryQuery(tagInfo.EntityId, out AreaTriggerData? area)
            && area.Transform is { } there)
        {
            place = there.Position;
            turn = Angles.ToRotation(there.EulerAngle);
            size = SizeOf(area.AreaShape);
        }
        markerDict[tag] = null;
        if (isEntity)
            bindSet[tag] = tagInfo.EntityId;
        var marker = await LoaderManager.InstantiateAsync(info.prefab, place, turn, size, null);
        // The mark may have been removed and added again in the meantime.
        if (marker == null || !markerDict.TryGetValue(tag, out var other) || other != null)
        {
            marker?.Destroy();
            return;
        }
        markerDict[tag] = marker;
        SetMarkColor(marker, color);
    }

    /// <summary>Colours a mark. Without a colour it keeps its original one.</summary>
    static void SetMarkColor(SceneObject marker, ConfigEnum.CfgColor colorId)
    {
        if (ConfigBuilder.commonColor.TryGetValue(colorId, out var color)
            && marker.Transform.Children[0].Object.Get<MeshRenderer>() is { } shape)
            (shape.Values ??= new()).Set(Property.BaseColor, color);
    }

    static Vector3 SizeOf(AreaTriggerShapeInfoData? shape) => shape switch
    {
        { Cuboid: { } box } => new Vector3(box.Width, box.Height, box.Length),
        { Cylinder: { } round } => new Vector3(round.Radius * 2, round.Height, round.Radius * 2),
        { Sphere: { } ball } => new Vector3(ball.Radius * 2),
        _ => Vector3.One,
    };

    void Remove(uint tag)
    {
        if (markerDict.Remove(tag, out var marker))
            marker.Alive()?.Destroy();
        bindSet.Remove(tag);
    }
}
