using Engine.Physics;

namespace Veyra.Play.Map;

/// <summary>Component for the triggers around the inside of a building. It names the building's map.</summary>
public sealed class IndoorArea : Component, ITriggerReceiver
{
    public int indoorAreaId;

    protected override void OnDisable()
    {
        if (MapManager.CurIndoorAreaId == indoorAreaId)
            MapManager.ExitIndoorArea(indoorAreaId);
    }

    void ITriggerReceiver.OnTriggerEnter(Collider other)
    {
        if (other == PlayerManager.Controller?.Capsule)
            MapManager.EnterIndoorArea(indoorAreaId).Forget();
    }

    void ITriggerReceiver.OnTriggerExit(Collider other)
    {
        if (other == PlayerManager.Controller?.Capsule)
            MapManager.ExitIndoorArea(indoorAreaId);
    }
}
