/*
 * Declares the events that connect senders and listeners which don't know each other. The type
 * arguments fix the values that a sender passes and a listener receives, so a change to them
 * affects both sides.
 */
using Veyra.Protocol;

namespace Veyra.Play.Start;

/// <summary>Events on the way from the title into a scene and back.</summary>
public static class StartEvents
{
    public static readonly Event LoginSuccess = new("LoginSuccess");
    public static readonly Event IdentityInvalid = new("IdentityInvalid");
    public static readonly Event ComplianceStatus = new("ComplianceStatus");
    public static readonly Event NetworkException = new("NetworkException");
    /// <summary>
    /// Carries the name of the chosen server. ServerList.SetIndex sends it after saving the index
    /// and setting the address, so a listener already finds both in place; an index out of range
    /// sends nothing.
    /// </summary>
    public static readonly Event<string> OnChangeServer = new("OnChangeServer");
    public static readonly Event<string> ServerMaintenance = new("ServerMaintenance");
    public static readonly Event<string> SetUpdateDownloadingInfoTitle = new("SetUpdateDownloadingInfoTitle");
    public static readonly Event<string, int, int> SetUpdateDownloadingInfo = new("SetUpdateDownloadingInfo");
    public static readonly Event<float> OnUpdateLoadingProgress = new("OnUpdateLoadingProgress");
    public static readonly Event LoadingEnd = new("LoadingEnd");
    public static readonly Event<SceneBaseProto> ComingNewSceneInfo = new("ComingNewSceneInfo");
    public static readonly Event<EnterSceneRes> SwitchUniverse = new("SwitchUniverse");
    public static readonly Event EnterCityScene = new("EnterCityScene");
    public static readonly Event EnterHouseScene = new("EnterHouseScene");
    public static readonly Event EnterGarageScene = new("EnterGarageScene");
    public static readonly Event<int> EnterDungeonScene = new("EnterDungeonScene");
}
