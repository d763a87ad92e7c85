/*
 * Defines the shared event keys through which senders such as GunFreeZone reach their listeners.
 */
using Veyra.Protocol;

namespace Veyra.Stage.Streaming;

/// <summary>Events of the local player entering and leaving places.</summary>
public static class PlaceEvents
{
    public static readonly Event<EnterSceneRes> EnterScene = new("EnterScene");
    public static readonly Event<int> PreLoadSceneDone = new("PreLoadSceneDone");
    public static readonly Event<SceneTypeEnumProto> SceneTypeUpdate = new("SceneTypeUpdate");
    /// <summary>
    /// Sent for each area entered, so overlapping areas repeat it before one exit.
    /// </summary>
    public static readonly Event EnterGunFreeZone = new("EnterGunFreeZone");
    public static readonly Event ExitGunFreeZone = new("ExitGunFreeZone");
}
