/*
 * Names the states of GiveWay, which starts in NormalDriving, the zero value.
 */
namespace Veyra.World.Vehicles;

public enum GiveWayActionStates
{
    NormalDriving,
    GiveWayToOther,
    OverTakeOther,
}
