using Engine.Assets;

namespace Veyra.Play.Start.Update;

/// <summary>
/// Lists the assets without which the game can't run. They are checked before they are used, so that the player is told which are missing.
/// </summary>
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
        "Config/AnimationConfig/Player_Female.asset",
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

    /// <summary>Greatest number of missing files that a message lists. The others appear at the next attempt.</summary>
    const int Named = 8;

    internal static void Check(string[] addresses)
    {
        if (Name(addresses.SelectMany(WithMovements).Where(static address => !AssetStore.With(address).Has(address))) is { } missing)
            throw new FileNotFoundException(missing);
    }

    /// <summary>
    /// Returns the asset. For a list of animations, also returns all animations in the list, because a character needs them all.
    /// </summary>
    static IEnumerable<string> WithMovements(string address)
    {
        const string lists = "Config/AnimationConfig/", movements = "Animation/";
        var store = AssetStore.With(address);
        return !address.StartsWith(lists, StringComparison.Ordinal) || !store.Has(address) ? [address]
            : [address, .. Texts(DataNode.Parse(store.Read(address)))
                .Where(static text => text.StartsWith(movements, StringComparison.Ordinal))];

        static IEnumerable<string> Texts(DataNode node) =>
            [node.Text, .. node.Items.Concat(node.Members.Select(static member => member.Value)).SelectMany(Texts)];
    }

    /// <summary>Returns the message for a fault, with the assets that couldn't be loaded, because they may have caused it.</summary>
    internal static string Explain(Exception fault) =>
        fault is not IOException && Name(AssetStore.All.SelectMany(static store => store.Failed)) is { } missing
        ? $"{fault.Message}\n{missing}" : fault.Message;

    /// <summary>Reloads assets that couldn't be loaded, in case they exist now.</summary>
    internal static void TryAgain()
    {
        foreach (var store in AssetStore.All)
            store.Refresh();
    }

    static string? Name(IEnumerable<string> missing) =>
        missing.Take(Named).ToArray() is { Length: > 0 } named ? $"{Phrase.Of("缺少文件：")}\n{string.Join('\n', named)}" : null;
}
