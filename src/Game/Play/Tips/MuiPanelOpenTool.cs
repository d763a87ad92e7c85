using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Tips;

/// <summary>Opens and closes panels in response to events that don't belong to a particular panel.</summary>
public sealed partial class MuiPanelOpenTool : BaseManager<MuiPanelOpenTool>
{
    /// <summary>The question whether to reconnect; null while it isn't shown.</summary>
    PopupInfoConfirm? reconnectQuestion;

    /// <summary>Opens the panels for short messages. They are needed from the start.</summary>
    static Task OpenTips() =>
        Task.WhenAll(UIManager.Open<TipsFloatPanel>(), UIManager.Open<CommonTipsPanel>(), UIManager.Open<SubtitlesPanel>());

    readonly ScreenNotices notices = new();

    protected override async Task OnInit()
    {
        Listen(ConnectionEvents.ConnectionLost, OnOpenReconnectPanel);
        Listen(ConnectionEvents.ConnectionSuccess, OnCloseReconnectPanel);
        Listen(ConnectionEvents.AskForReconnect, AskForReconnect);
        Listen(InventoryEvents.AddItem, ShowGetItem);
        Listen(SceneCmd.Tip, MuiTips.ShowClientTip);
        Listen(SceneCmd.ScreenDisplayNtf, notices.Show);
        ListenToPlayer();
        await OpenTips();
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (PopupManager.IsInstanced && NetManager.KnownServers.New.TryDequeue(out var server))
            ShowServer(server.Address, server.Fingerprint);
    }

    static void ShowServer(string address, string fingerprint) => PopupManager.Show(new PopupInfoResultTitle(
        "#新服务器",
        $"{address}\n{Phrase.Of("请与服务器显示的指纹核对，以后只信任它。")}\n{fingerprint}",
        PopupManager.Hide));

    static void OnOpenReconnectPanel()
    {
        if (NetManager.isPushSystem || NetManager.CheckIsLogin())
            return;
        UIManager.Open<ReconnectPanel>().Forget();
    }

    void OnCloseReconnectPanel()
    {
        WithdrawQuestion();
        UIManager.Close(PanelEnum.Reconnect).Forget();
    }

    /// <summary>Asks the player whether to reconnect. The client doesn't try again before the answer.</summary>
    void AskForReconnect(string message)
    {
        if (reconnectQuestion != null)
            return;
        UIManager.Close(PanelEnum.Reconnect).Forget();
        PopupManager.Show(reconnectQuestion =
            new PopupInfoConfirm(message, () => Answer(NetManager.TryAgain), () => Answer(NetManager.ReturnLoginUI)));

        void Answer(Action action)
        {
            WithdrawQuestion();
            if (NetManager.isDisconnected)
                action();
        }
    }

    void WithdrawQuestion()
    {
        if (reconnectQuestion != null)
            PopupManager.Withdraw(reconnectQuestion);
        reconnectQuestion = null;
    }

    /// <summary>
    /// Shows a received item. Ammunition is left out because there is so much of it, and so are the items that the player already has when
    /// he enters.
    /// </summary>
    static void ShowGetItem(int itemId, int num)
    {
        if (Define.isGameInitialized && !IsAmmunition(itemId))
            Show().Forget();

        async Task Show() => (await UIManager.Open<HudNewItemTipPanel>())?.SetGetItem(itemId, num);
    }

    static bool IsAmmunition(int itemId) => ConfigLoader.ItemBaseMap.TryGetValue(itemId, out var row)
        ? row.itemFlags.Contains(ConfigConst.GameplayFlag.ENTITY_ITEM_EQUIP_WEAPON_AMMO)
        : ConfigLoader.ItemMap.TryGetValue(itemId, out var old) && old.showItemType.Contains(ConfigEnum.ShowItemType.Bullet);
}
