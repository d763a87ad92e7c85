/*
 * Assembles the screen of a loot run from separate widgets and drives them in each frame. OnOpen
 * creates the widgets one by one, then registers the listeners and opens the flash, control and
 * beta mark panels, which OnClose closes again. OnUpdate passes the frame time to the widgets,
 * gives the clock the remaining seconds and queues time warnings for the banner. The teammates'
 * cards are refreshed by an event instead, and ShowEscape lets other code show the progress at the
 * exit.
 */
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Matches;

/// <summary>HUD of a loot run: the remaining time, the loot, the alarm level and the state of the team.</summary>
public sealed class HudInGamePanel : UIPanel<HudInGameView>
{
    /// <summary>
    /// OnUpdate queues indexes into this array. The longest time comes first, so warnings that fall
    /// due in the same frame appear in that order.
    /// </summary>
    static readonly (int Seconds, string Title, string Text, Color Color)[] warnings =
    [
        (180, "#剩余3分钟", "#超时将导致撤离失败", ColorEx.FromHex("#FFC260")), (60, "#剩余1分钟", "#抓紧撤离！", ColorEx.FromHex("#F83E3E")),
    ];

    readonly List<UIWidget> widgets = [];
    /// <summary>
    /// These cards are also in widgets, through which they are updated and cleared.
    /// </summary>
    readonly List<HudPedStatusWidget> mates = [];
    readonly Queue<int> pending = [];
    InGameCdWidget? clock;
    EscapeProgressWidget? escape;
    NoAmmoTipWidget? noAmmo;
    HudBannerTipWidget? banner;
    /// <summary>
    /// Remaining seconds at the last check. int.MaxValue means that there was none yet, which keeps
    /// a player who enters with 100 seconds left from being told about 180.
    /// </summary>
    int lastLeft = int.MaxValue;

    /// <summary>Sets the remaining and the whole time at the exit in milliseconds; null while the player isn't there.</summary>
    public void ShowEscape((float Left, float Whole)? time)
    {
        // The widget is missing until OnOpen has created it, so earlier calls have no effect.
        if (escape?.RootElement is not { } root)
            return;
        root.IsShown = time != null;
        if (time is var (left, whole))
            escape.Refresh(left, whole);
    }

    protected override async Task OnOpen()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        clock = await AddWidget<InGameCdWidget>(View.inGameCdGroup, widgets);
        await AddWidget<ActionGoalWidget>(View.targetGroup, widgets);
        await AddWidget<HudReinforceProgressWidget>(View.reinforceProgressGroup, widgets);
        await AddWidget<MiniMapWidget>(View.miniMapGroup, widgets);
        await AddWidget<HudPlayerStatusWidget>(View.playerStatusGroup, widgets);
        await AddWidget<HpIndicatorWidget>(View.hpGroup, widgets);
        await AddWidget<ArmorIndicatorWidget>(View.armorGroup, widgets);
        await AddWidget<HudMicWidget>(View.micGroup, widgets);
        await AddWidget<HudSoundWidget>(View.soundGroup, widgets);
        await AddWidget<LagFeedbackBtnWidget>(View.lagFeedbackGroup, widgets);
        await AddWidget<PoseWheelBtnWidget>(View.poseWheelGroup, widgets);
        await AddWidget<StoreOpenerWidget>(View.openAdPocketGroup, widgets);
        await AddWidget<AdPocketButtonWidget>(View.openAdPocketGroup, widgets);
        noAmmo = await AddWidget<NoAmmoTipWidget>(View.noAmmoGroup, widgets);
        if (Define.platformType == EPlatformType.Mobile)
            await AddWidget<HudSettingWidget>(View.settingGroup, widgets);
        escape = await AddWidget<EscapeProgressWidget>(View.escapeProgressGroup, widgets);
        banner = await AddWidget<HudBannerTipWidget>(View.bannerTipGroup, widgets);
        // Starts at 1 because the player himself gets no card: a limit of 4 members makes three
        // cards.
        for (var i = 1; i < TeamManager.MaxMemberNumber; i++)
            if (await AddWidget<HudPedStatusWidget>(View.pedListGroup, widgets) is { } mate)
                mates.Add(mate);
        // The panel may have lost its view during the waits above, and then nothing may be
        // registered or opened any more.
        if (!HasView)
            return;
        ShowEscape(null);
        Listen(MatchEvents.TreasurePlayerDataChange, ShowMates);
        Listen(SceneEvents.Kill, static kill =>
        {
            if (kill.KillerEntity == DataManager.PlayerEntityId)
                UIManager.Show(PanelEnum.HudFlash).Forget();
        });
        ListenInput(InputEventId.OpenInventory, HudFuctionWidget.OpenBackpackUI);
        Listen(CombatEvents.BulletExhausted, () => noAmmo?.ShowTip());
        Listen(CombatEvents.ExitGunFight, () => noAmmo?.HideTip());
        Listen(CombatEvents.Reloaded, () => noAmmo?.HideTip());
        PlaceButtons();
        Listen(ControlEvents.CustomizeKeysUpdate, PlaceButtons);
        ShowMates();
        // Opened without being shown, so that the kill listener above only has to show it.
        await UIManager.Open<HudFlashPanel>(showPanel: false);
        (await UIManager.Open<ControlPanel>())?.UseWheel(true);
        await UIManager.Open<BetaMarkPanel>();
    }

    /// <summary>Puts the buttons where the player has moved them on a touch screen.</summary>
    void PlaceButtons() => CustomizeKeysUtil.Apply(View.hudInGameCanvas, (KeyType.Setting, View.settingGroup),
        (KeyType.InGameMap, View.inGameMapGroup), (KeyType.Sound, View.soundGroup), (KeyType.Mic, View.micGroup),
        (KeyType.PoseWheel, View.poseWheelGroup));

    protected override void OnUpdate(float deltaTime)
    {
        RestingHud.Update(RootElement!);
        foreach (var widget in widgets)
            widget.Update(deltaTime);
        var run = TouchGoldManager.CurData;
        var left = (int)Math.Max(run.StageEndStamp - DayTimeManager.GetServerTimeSeconds(), 0);
        // The int argument selects the clock's own Update, which takes seconds; the loop above
        // calls the base class's Update with the frame time.
        clock?.Update(left);
        // In other stages the clock still runs, but warnings are neither queued nor shown.
        if (run.Stage != PlayStage.Going)
            return;
        // The comparison with the last value also finds seconds that a long frame has skipped.
        for (var i = 0; i < warnings.Length; i++)
            if (lastLeft != int.MaxValue && lastLeft > warnings[i].Seconds && left <= warnings[i].Seconds && left > 0)
                pending.Enqueue(i);
        // Has to follow the comparison. A step from 182 to 179 queues the first warning; in the
        // next frame the last value is 179, so it isn't queued again.
        lastLeft = left;
        // A warning stays in the queue until the banner is hidden, so two of them don't overwrite
        // each other.
        if (pending.Count > 0 && banner?.RootElement is { IsShown: false })
        {
            var (_, title, text, color) = warnings[pending.Dequeue()];
            banner.Init(title, text, color);
        }
    }

    protected override void OnClose()
    {
        UIManager.Close(PanelEnum.Control).Forget();
        UIManager.Close(PanelEnum.HudFlash).Forget();
        UIManager.Close(PanelEnum.BetaMark).Forget();
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(widgets);

    void ShowMates()
    {
        // Pairs the cards with the other players in order. With one other player and three cards,
        // the first card is shown and the rest are hidden.
        using var others = TouchGoldManager.OtherPlayers.GetEnumerator();
        foreach (var card in mates)
        {
            var isThere = others.MoveNext();
            card.RootElement!.IsShown = isThere;
            if (isThere)
                card.Refresh(others.Current);
        }
    }
}
