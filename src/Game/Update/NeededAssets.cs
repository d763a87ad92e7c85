using Engine.Assets;

namespace Veyra.Update;

/// What nobody can play without. It is looked for before anything is made of it, so that the player reads its name.
static class NeededAssets
{
    internal static readonly string[] Splash =
    [
        "Update/SplashScreen/SplashScreen.uxml",
        "Update/SplashScreen/SplashService.uxml",
        "Update/SplashScreen/UpdateDownloadingWidget.uxml",
        "Update/SplashScreen/VersionNumberWidget.uxml",
    ];

    internal static readonly string[] Game =
    [
        "Layers.asset",
        "Scene/City/Ground/City_Ground.prefab",
        "City/Tour.prefab",
        "Scene/City/SceneInfo.asset",
        "Prefab/Character/Player/PlayerPrefab.prefab",
        "Prefab/Character/Player/PlayerPrefab_Female.prefab",
        "Config/AnimationConfig/Player.asset",
        "UI/PanelSettings/UIInfo.json",
        "UI/Common.css",
        "UI/Group_PC/PopUp/PopUp.uxml",
        "UI/Group_PC/PopUp/PopUpDefaultWidget.uxml",
        "UI/Group_PC/Start/SplashScreen.uxml",
        "UI/Group_PC/Start/SplashPopUps.uxml",
        "UI/Group_PC/Start/TapTapLoginWidget.uxml",
        "UI/Group_PC/Start/Tap2ContinueWidget.uxml",
        "UI/Group_PC/Loading/LoadingNew.uxml",
        "UI/Group_PC/Hud/HudDefault.uxml",
        "Config/Data/cfg_localizationfontset.bytes",
        "Config/Data/cfg_singleasset.bytes",
        "Config/Data/cfg_loading.bytes",
        "Config/Data/cfg_loadingtips.bytes",
    ];

    /// More would not fit into a message. They come with the next attempt.
    const int Named = 8;

    internal static void Check(string[] addresses)
    {
        var missing = addresses.Where(static address => !AssetStore.With(address).Has(address)).Take(Named).ToArray();
        if (missing.Length > 0)
            throw new FileNotFoundException($"缺少文件 Missing files:\n{string.Join('\n', missing)}", missing[0]);
    }
}
