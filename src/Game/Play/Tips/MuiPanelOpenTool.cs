using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Tips;

/// Opens and closes panels when something happens that is no panel's own business.
public sealed partial class MuiPanelOpenTool : BaseManager<MuiPanelOpenTool>
{
    /// Whether to go on trying, while he is asked.
    PopupInfoConfirm? reconnectQuestion;

    /// For what is said in passing, from the first moment on.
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
        // With the connection their keys have gone.
        UIManager.CloseUIInFullLayer();
        UIManager.Open<ReconnectPanel>().Forget();
    }

    void OnCloseReconnectPanel()
    {
        WithdrawQuestion();
        UIManager.Close(PanelEnum.Reconnect).Forget();
    }

    /// Nothing is tried while he is asked.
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

    /// Not what he brings along, and no ammunition, of which there is much.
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
