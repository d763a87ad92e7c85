/*
 * Builds the HUD from separate widgets, which OnOpen creates through InitWidgets before it opens
 * the control and beta mark panels and selects tab 0. The list of widgets is the shared state:
 * OnUpdate passes the frame time to its entries, Find looks them up by type, and OnClear clears
 * them. HudNavWidget calls SetTab when a tab is pressed, while team and inventory events refresh
 * the team cards and the currency. The public Show and Hide methods serve levels, upgrades and
 * jobs. OnClose closes the two panels that OnOpen opened.
 */
using Engine.Interface;

namespace Veyra.Play.Hud;

/// <summary>The HUD in the city.</summary>
public sealed class HudDefaultPanel : UIPanel<HudDefaultView>
{
    /// <summary>
    /// Widgets that this panel updates and clears. A widget that isn't in here gets neither, as
    /// with the tip of ShowWorldMissionTip.
    /// </summary>
    readonly List<UIWidget> widgets = [];
    ControlPanel? controlPanel;
    /// <summary>
    /// Last tab passed to SetTab, kept so that OnEndAdjustControl can restore it.
    /// </summary>
    int tabIndex = -1;

    /// <summary>Shows the map (tab 0), or the player and the team (any other tab).</summary>
    public void SetTab(int tab)
    {
        tabIndex = tab;
        View.miniMapGroup.IsShown = tab == 0;
        View.playerStatusGroup.IsShown = tab == 0;
        View.playerInfoGroup.IsShown = tab != 0;
        if (tab == 0)
            Find<MiniMapWidget>()?.ShowPlayMotion();
    }

    /// <summary>Hides the HUD while the player edits the layout of the touch controls.</summary>
    public void OnStartAdjustControl() => SetGroups(false);

    public void OnEndAdjustControl()
    {
        SetGroups(true);
        // SetGroups has just shown the groups of both tabs, so the tab must be applied afterwards
        // to hide those of the other one.
        SetTab(tabIndex);
    }

    public void ShowPlayerLvWidget(int curLevel, int targetLevel, ulong curExp, ulong targetExp, float time, ulong maxValue)
    {
        // Without the widget the method stops before it hides the chat, so the chat window isn't
        // replaced by an empty space.
        if (Find<HudPlayerLvWidget>() is not { RootElement: { } root } widget)
            return;
        View.chatWindowGroup.IsShown = false;
        root.IsShown = true;
        widget.Show(curLevel, targetLevel, curExp, targetExp, time, maxValue);
    }

    public void HidePlayerLvWidget()
    {
        // The chat comes back even if the level widget doesn't exist.
        View.chatWindowGroup.IsShown = true;
        if (Find<HudPlayerLvWidget>()?.RootElement is { } root)
            root.IsShown = false;
    }

    public void ShowPlayerUpgradeWidget(float time) => Find<HudPlayerUpgradeWidget>()?.Show(time);

    /// <summary>Shows for some seconds that a job begins or has ended.</summary>
    public async Task ShowWorldMissionTip(string title, string subtitle)
    {
        const double seconds = 6;
        if (await UIManager.CreateWidget<HudWorldMissionTipWidget>() is not { } tip)
            return;
        // The panel can lose its view while the widget loads. The tip isn't in the list of
        // widgets, so OnClear wouldn't reach it and it is cleared here.
        if (!HasView)
        {
            tip.Clear();
            return;
        }
        tip.Init(title, subtitle);
        View.worldMissionTipGroup.Add(tip.RootElement!);
        await Frame.Delay(seconds);
        // The view can also disappear during the six seconds, and then there is no group left to
        // animate in.
        if (!HasView)
            return;
        await tip.Hide();
        tip.RootElement?.Parent?.Remove(tip.RootElement);
        tip.Clear();
    }

    /// <summary>Shows the number of deliveries and the income of the current job.</summary>
    public async Task ShowWorldMission(string doors, string money)
    {
        // The two lines are created on the first call only. Later calls find them and just replace
        // their texts, until HideWorldMission removes them.
        if (Find<MissionTipListItemTextWidget>() == null)
            foreach (var kind in new[] { typeof(MissionTipListItemTextWidget), typeof(MissionTipListItemIconWidget) })
                if (await UIManager.CreateWidget(kind) is { } line && HasView)
                {
                    widgets.Add(line);
                    View.worldMissionListGroup.Add(line.RootElement!);
                }
        // Looks the lines up again because either may have failed to load, in which case its text
        // is skipped.
        Find<MissionTipListItemTextWidget>()?.Init("#送达的外卖", doors);
        Find<MissionTipListItemIconWidget>()?.Init("#收入", money);
    }

    public void HideWorldMission()
    {
        // FindAll returns a new list, so lines can be removed from widgets inside the loop without
        // disturbing the enumeration.
        foreach (var line in widgets.FindAll(static widget => widget is MissionTipListItemTextWidget or MissionTipListItemIconWidget))
        {
            widgets.Remove(line);
            View.worldMissionListGroup.TryRemove(line.RootElement!);
            line.Clear();
        }
    }

    protected override async Task OnOpen()
    {
        // Runs before InitWidgets, because the widgets contain buttons that must still receive
        // clicks.
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        await InitWidgets();
        PlaceButtons();
        Listen(ControlEvents.CustomizeKeysUpdate, PlaceButtons);
        controlPanel = await UIManager.Open<ControlPanel>();
        controlPanel?.UseWheel(true);
        await UIManager.Open<BetaMarkPanel>();
        // Comes after InitWidgets, so that Find can reach the map widget and play its motion.
        SetTab(0);
        NoviceManager.TriggerTipEvent<CharacterMoveTip>();
    }

    protected override void OnUpdate(float deltaTime)
    {
        RestingHud.Update(RootElement!);
        foreach (var widget in widgets)
            widget.Update(deltaTime);
    }

    protected override void OnClose()
    {
        UIManager.Close(PanelEnum.Control).Forget();
        UIManager.Close(PanelEnum.BetaMark).Forget();
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(widgets);

    /// <summary>
    /// Creates the widgets. Their files load at the same time; widgets that share a group appear in the order of this list.
    /// </summary>
    async Task InitWidgets()
    {
        (Type Widget, Element Group)[] parts =
        [
            (typeof(HudPhoneWidget), View.phoneGroup),
            (typeof(HudFuctionWidget), View.fuctionGroup),
            (typeof(HudPlayerInfoWidget), View.playerInfoGroup),
            (typeof(HudPedInfoWidget), View.playerInfoGroup),
            (typeof(HudPedInfoWidget), View.playerInfoGroup),
            (typeof(HudPedInfoWidget), View.playerInfoGroup),
            (typeof(HudInviteBtnWidget), View.playerInfoGroup),
            (typeof(MatchingStatusWidget), View.matchingStatusGroup),
            (typeof(HudCurrencyWidget), View.currencyGroup),
            (typeof(MiniMapWidget), View.miniMapGroup),
            (typeof(HudMicWidget), View.micGroup),
            (typeof(HudSoundWidget), View.soundGroup),
            (typeof(HudPlayerStatusWidget), View.playerStatusGroup),
            (typeof(HudNavWidget), View.hudNavGroup),
            (typeof(WantedLevelWidget), View.currencyGroup),
            (typeof(PoseWheelBtnWidget), View.poseWheelGroup),
            (typeof(LagFeedbackBtnWidget), View.lagFeedbackGroup),
            (typeof(HudPlayerLvWidget), View.playerLvGroup),
            (typeof(ChatWindowWidget), View.chatWindowGroup),
            (typeof(HudPlayerUpgradeWidget), View.playerUpgradeGroup),
        ];
        // WhenAll returns the results in the order of the tasks, whichever finishes first, so Zip
        // pairs each widget with its own group.
        var made = await Task.WhenAll(parts.Select(static part => UIManager.CreateWidget(part.Widget)));
        foreach (var (widget, part) in made.Zip(parts))
        {
            // A widget that couldn't be created is left out, and the rest of the HUD still
            // appears. This is why users of Find must expect null.
            if (widget?.RootElement is not { } root)
                continue;
            part.Group.Add(root);
            widgets.Add(widget);
        }
        Find<HudNavWidget>()?.Init(SetTab);
        Listen(TeamEvents.UpdateTeamInfo, UpdateTeammateInfo);
        Listen(InventoryEvents.TokenShown, isShown =>
            Find<HudCurrencyWidget>()?.RootElement?.Style.Visibility = isShown ? Visibility.Hidden : Visibility.Visible);
        // The event reports only later changes, so the cards are filled once by hand.
        UpdateTeammateInfo();
        HidePlayerLvWidget();
        Find<HudPlayerUpgradeWidget>()?.Hide();
    }

    /// <summary>Puts the buttons where the player has moved them on a touch screen.</summary>
    void PlaceButtons() => CustomizeKeysUtil.Apply(View.hudDefaultCanvas, (KeyType.Sound, View.soundGroup), (KeyType.Mic, View.micGroup),
        (KeyType.PoseWheel, View.poseWheelGroup), (KeyType.DefaultMap, View.defaultMapGroup));

    /// <summary>Shows the other members of the team, each on a card.</summary>
    void UpdateTeammateInfo()
    {
        var members = TeamManager.MemberList;
        // Index of the next member to show; it carries over from card to card.
        var next = 0;
        foreach (var widget in widgets)
            if (widget is HudPedInfoWidget { RootElement: { } root } card)
            {
                // Skips the player himself. With members [player, A, B], the first card moves next
                // from 0 to 1 and shows A, the second shows B and leaves next at 3, and the third
                // is hidden because no member remains.
                while (next < members.Count && members[next].BaseInfo?.AccountId == DataManager.Player?.BaseInfo?.Id)
                    next++;
                root.IsShown = next < members.Count;
                if (next < members.Count)
                    card.SetPedInfo(members[next++]);
            }
        if (Find<HudInviteBtnWidget>()?.RootElement is { } invite)
            invite.IsShown = !TeamManager.IsTeamFull;
    }

    /// <summary>
    /// Returns the first widget of the type in list order, or null if there is none. For a type
    /// that occurs several times, such as HudPedInfoWidget, it reaches only the first.
    /// </summary>
    T? Find<T>() where T : UIWidget
    {
        foreach (var widget in widgets)
            if (widget is T found)
                return found;
        return null;
    }

    /// <summary>
    /// Sets the groups of both tabs alike, so a caller that shows them has to call SetTab next.
    /// </summary>
    void SetGroups(bool isShown)
    {
        foreach (var group in new[] { View.miniMapGroup, View.playerStatusGroup, View.micGroup, View.soundGroup, View.poseWheelGroup,
            View.playerInfoGroup, View.hudNavGroup })
            group.IsShown = isShown;
    }
}
