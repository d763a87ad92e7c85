/*
 * Copies the known players into allPlayers when it opens and keeps the chosen one as selectIndex,
 * an index into that list. Clicks, focus and the buttons for the last and next player all lead to
 * Choose, which moves the highlight, refreshes the details and starts ShowMenu. The players are
 * not collected again while the panel is open, so the index that a row's callback holds stays
 * valid.
 */
namespace Veyra.Play.Social;

/// <summary>
/// Lists all players whom the client knows, the player himself last. Beside a chosen player there is a menu with possible actions.
/// </summary>
public sealed class NearbyPlayersPanel : UIPanel<NearbyPlayersView>
{
    readonly List<PlayerData> allPlayers = [];
    PlayerDetailsWidget? details;
    PlayerQuickMenuWidget? menu;
    int selectIndex = -1;

    protected override async Task OnOpen()
    {
        TakeInput<CommonUiMode>();
        MuiTool.EffectTool?.ToggleScreenBlurEffect(true, 1);
        details = await UIManager.CreateWidget<PlayerDetailsWidget>();
        menu = await UIManager.CreateWidget<PlayerQuickMenuWidget>();
        // The panel may have closed while the widgets were created, and the view must not be used
        // then.
        if (!HasView)
            return;
        if (details?.RootElement is { } root)
            View.playerDetailsGroup.Add(root);
        if (menu?.RootElement is { } choices)
            RootElement!.Add(choices);
        View.nearbyPlayersConScrollView.RegisterWidget<NearbyPlayerProfileWidget>((row, index) =>
        {
            row.SetPlayerInfo(allPlayers[index], () => Choose(index));
            // Rows that are filled after the choice was made take their highlight and the focus
            // from here, since Choose only reaches rows that already exist.
            row.ToggleSelectStyle(index == selectIndex);
            if (index == selectIndex)
                row.TakeFocus();
        });
        View.lastButton.onClick += () => Step(-1);
        View.nextButton.onClick += () => Step(1);
        Listen(TipEvents.PressCommonBackButton, () => GoBack());
        allPlayers.AddRange(DataManager.Peds.Values);
        if (DataManager.Player is { } self)
            allPlayers.Add(self);
        Choose(0);
        View.nearbyPlayersConScrollView.Refresh<NearbyPlayerProfileWidget>(allPlayers.Count);
        MuiUtil.ShowGuideTip(new KeyGuide(KeyGuideType.Letter, "#返回", [KeyCaps.Back]));
        if (Define.platformType == EPlatformType.Mobile)
            MuiUtil.ShowCommonBackButton();
    }

    /// <summary>Hides this panel while a career page is open, so that the page isn't covered.</summary>
    protected override void OnUpdate(float deltaTime) =>
        RootElement!.IsShown = !UIManager.TryGetPanel<CareerPanel>(PanelEnum.Career, out _);

    protected override void OnClose()
    {
        MuiTool.EffectTool?.ToggleScreenBlurEffect(false, 1);
        MuiUtil.ClearGuideTip();
        if (Define.platformType == EPlatformType.Mobile)
            MuiUtil.HideCommonBackButton();
        details?.Clear();
        menu?.Clear();
        View.nearbyPlayersConScrollView.Dispose();
    }

    void Step(int way)
    {
        // Adding the count keeps the remainder from being negative and wraps at both ends: with
        // five players, -1 from index 0 gives (0 - 1 + 5) % 5 = 4, and +1 from 4 gives 0.
        if (allPlayers.Count > 0)
            Choose((selectIndex + way + allPlayers.Count) % allPlayers.Count);
    }

    void Choose(int index)
    {
        // A click on the chosen player brings back the menu, which closes after a choice.
        if (index < 0 || index == selectIndex && menu is { IsShown: true })
            return;
        var list = View.nearbyPlayersConScrollView;
        list.GetWidget<NearbyPlayerProfileWidget>(selectIndex)?.ToggleSelectStyle(false);
        selectIndex = index;
        list.GetWidget<NearbyPlayerProfileWidget>(index)?.ToggleSelectStyle(true);
        list.ScrollToIndex(index);
        details?.RefreshPlayerInfo(allPlayers[index]);
        ShowMenu(allPlayers[index]).Forget();
        View.crrrentNumberWaypointLabel.text = $"{index + 1}";
        View.maxNumberWaypointLabel.text = $"{allPlayers.Count}";
    }

    async Task ShowMenu(PlayerData player)
    {
        // Hidden at once, so that the menu of the former player isn't left beside the new one. It
        // stays hidden for the player himself and for players without base info.
        menu?.Hide();
        // The card's position is only known in the next frame.
        await Frame.Next();
        // Another choice may have been made during the wait; only a call whose player is still
        // chosen shows the menu.
        var isChosen = HasView && allPlayers.ElementAtOrDefault(selectIndex) == player;
        if (!isChosen || player == DataManager.Player || player.BaseInfo is not { } info)
            return;
        menu?.SetTargetPlayer(UserBaseData.Of(info));
        menu?.Show(new Vector2(View.playerDetailsGroup.WorldBox.X, View.playerDetailsGroup.WorldBox.Y));
    }
}
