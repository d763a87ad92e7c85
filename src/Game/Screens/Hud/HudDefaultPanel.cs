/*
 * Builds the main playing screen from a table of widget types and view groups, and updates and
 * clears the widgets as one list. OnOpen makes them, opens the control and beta mark panels and
 * then picks tab 0; OnClose closes those two again. The public methods look for their widget by
 * type and skip it if it couldn't be made. They switch whole groups on and off, by tab, while
 * controls are moved, and while the level bar is up.
 */
using Engine;
using Engine.Interface;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// What one sees while playing in the city.
[StandIn("the team, missions, chat, voice and feedback")]
public sealed class HudDefaultPanel : UIPanel
{
    readonly List<UIWidget> _widgets = [];
    ControlPanel? _controlPanel;
    /// <summary>
    /// The tab last chosen, kept so that OnEndAdjustControl can bring it back.
    /// </summary>
    int _tabIndex = -1;

    public override PanelEnum Name => PanelEnum.HudDefault;

    public override Type ViewType => typeof(HudDefaultView);

    public HudDefaultView View => (HudDefaultView)_baseView!;

    /// The map at 0, the player and his team otherwise.
    public void SetTab(int tab)
    {
        _tabIndex = tab;
        SetDisplay(View.miniMapGroup, tab == 0);
        // The status goes with the map, and playerInfoGroup takes the place of both on the other
        // tabs.
        SetDisplay(View.playerStatusGroup, tab == 0);
        SetDisplay(View.playerInfoGroup, tab != 0);
        if (tab == 0)
            Find<MiniMapWidget>()?.ShowPlayMotion();
    }

    /// While the player moves the controls about, nothing else is in his way.
    public void OnStartAdjustControl() => SetGroups(false);

    public void OnEndAdjustControl()
    {
        // This shows the map and the player's info together, which no tab does, so the tab must be
        // set again afterwards.
        SetGroups(true);
        SetTab(_tabIndex);
    }

    public void ShowPlayerLvWidget(int curLevel, int targetLevel, ulong curExp, ulong targetExp, float time, ulong maxValue)
    {
        // Looked for first: without the level bar the chat window stays, as nothing would take its
        // place.
        if (Find<HudPlayerLvWidget>() is not { RootElement: { } root } widget)
            return;
        SetDisplay(View.chatWindowGroup, false);
        SetDisplay(root, true);
        widget.Show(curLevel, targetLevel, curExp, targetExp, time, maxValue);
    }

    public void HidePlayerLvWidget()
    {
        SetDisplay(View.chatWindowGroup, true);
        if (Find<HudPlayerLvWidget>()?.RootElement is { } root)
            SetDisplay(root, false);
    }

    public void ShowPlayerUpgradeWidget(float time) => Find<HudPlayerUpgradeWidget>()?.Show(time);

    protected override async Task OnOpen()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        // Has to be done before SetTab below, which looks for the map widget in the list to play
        // its motion.
        await InitWidgets();
        _controlPanel = await UIManager.Open<ControlPanel>();
        _controlPanel?.UseWheel(true);
        await UIManager.Open<BetaMarkPanel>();
        SetTab(0);
    }

    protected override void OnUpdate(float deltaTime)
    {
        foreach (var widget in _widgets)
            widget.Update(deltaTime);
    }

    protected override void OnClose()
    {
        // These are panels of their own and not in _widgets, so clearing the widgets wouldn't end
        // them. Neither is awaited.
        UIManager.Close(PanelEnum.Control).Forget();
        UIManager.Close(PanelEnum.BetaMark).Forget();
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(_widgets);

    /// All files load at the same time; what shares a group stands there in this order.
    async Task InitWidgets()
    {
        (Type Widget, Element Group)[] parts =
        [
            (typeof(HudPhoneWidget), View.phoneGroup),
            (typeof(HudFuctionWidget), View.fuctionGroup),
            (typeof(HudPlayerInfoWidget), View.playerInfoGroup),
            (typeof(HudCurrencyWidget), View.currencyGroup),
            (typeof(MiniMapWidget), View.miniMapGroup),
            (typeof(HudPlayerStatusWidget), View.playerStatusGroup),
            (typeof(HudNavWidget), View.hudNavGroup),
            (typeof(WantedLevelWidget), View.currencyGroup),
            (typeof(HudPlayerLvWidget), View.playerLvGroup),
            (typeof(HudPlayerUpgradeWidget), View.playerUpgradeGroup),
        ];
        // WhenAll gives its results in the order of the tasks, whichever ends first. So Zip pairs
        // each widget with its own group, and the wanted level comes after the cash in the group
        // they share.
        var made = await Task.WhenAll(parts.Select(static part => UIManager.CreateWidget(part.Widget)));
        foreach (var (widget, part) in made.Zip(parts))
        {
            // One widget that can't be made is left out, and the others still get their places.
            if (widget?.RootElement is not { } root)
                continue;
            part.Group.Add(root);
            _widgets.Add(widget);
        }
        // The navigation gets SetTab to call, so choosing a tab there switches the groups here.
        Find<HudNavWidget>()?.Init(SetTab);
        // The level bar and the upgrade label are in place but hidden until asked for; this also
        // shows the chat window.
        HidePlayerLvWidget();
        Find<HudPlayerUpgradeWidget>()?.Hide();
    }

    T? Find<T>() where T : UIWidget
    {
        // The first match is the only one, since no type stands twice in the table.
        foreach (var widget in _widgets)
            if (widget is T found)
                return found;
        return null;
    }

    void SetGroups(bool isShown)
    {
        // Groups not named here, such as those of the phone and the cash, keep their display.
        foreach (var group in new[] { View.miniMapGroup, View.playerStatusGroup, View.micGroup, View.soundGroup, View.poseWheelGroup, View.playerInfoGroup, View.hudNavGroup })
            SetDisplay(group, isShown);
    }

    static void SetDisplay(Element element, bool isShown) => element.Style.Display = isShown ? Display.Flex : Display.None;
}
