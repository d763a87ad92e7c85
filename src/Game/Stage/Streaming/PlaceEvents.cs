using Veyra.Protocol;

namespace Veyra.Stage.Streaming;

/// Where the player comes and goes.
public static class PlaceEvents
{
    public static readonly Event<EnterSceneRes> EnterScene = new("EnterScene");
    public static readonly Event<int> PreLoadSceneDone = new("PreLoadSceneDone");
    public static readonly Event<SceneTypeEnumProto> SceneTypeUpdate = new("SceneTypeUpdate");
    public static readonly Event EnterGunFreeZone = new("EnterGunFreeZone");
    public static readonly Event ExitGunFreeZone = new("ExitGunFreeZone");
}
