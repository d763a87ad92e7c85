using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Map;

/// <summary>Mark of another player.</summary>
public sealed class MapPedLegend : MapLegendBase
{
    public string pedName = "";

    /// <summary>Direction in degrees, clockwise on a map with north at the top.</summary>
    public float rotation;

    public void SetPedInfo(BriefPlayerInfo playerInfo)
    {
        id = playerInfo.EntityId;
        bindEntity = true;
        pedName = playerInfo.BaseInfo?.Name ?? "";
        LoadIconCfg(ConfigLoader.UICfg!.pedLegendIconId);
        RefreshPedInfo(playerInfo);
    }

    /// <summary>
    /// Updates the position from the server. Ignored if the player is near enough to have a model, which is more precise.
    /// </summary>
    public void RefreshPedInfo(BriefPlayerInfo playerInfo)
    {
        if (playerInfo.Transform is not { Position: not null } place || NetEntityManager.Contains(id))
            return;
        position = place.Position.ToVec3();
        rotation = Angles.FromRotation(place.Rotate.ToQuaternion()).Y + 180;
    }

    public override void RefreshEntityWorldPos()
    {
        if (!NetEntityManager.TryQueryGameObject(id, out var entity))
            return;
        position = entity.Transform.Position;
        rotation = entity.Transform.WorldAngles.Y + 180;
    }

    public override void Clear()
    {
        base.Clear();
        pedName = "";
    }
}
