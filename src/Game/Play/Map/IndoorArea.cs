using Engine.Physics;

namespace Veyra.Play.Map;

/// Stands beside the triggers that outline the inside of a house, and says which map it has.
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
