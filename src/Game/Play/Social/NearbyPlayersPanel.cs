namespace Veyra.Play.Social;

/// All whom the player's game knows right now, himself last.
public sealed class NearbyPlayersPanel : UIPanel<NearbyPlayersView>
{
    readonly List<PlayerData> allPlayers = [];
    PlayerDetailsWidget? details;
    int selectIndex = -1;

    protected override async Task OnOpen()
    {
        InputManager.EnterMode<CommonUiMode>();
        CursorManager.ShowCursor();
        MuiTool.EffectTool?.ToggleScreenBlurEffect(true, 1);
        details = await UIManager.CreateWidget<PlayerDetailsWidget>();
        if (!HasView)
            return;
        if (details?.RootElement is { } root)
            View.playerDetailsGroup.Add(root);
        View.nearbyPlayersConScrollView.RegisterWidget<NearbyPlayerProfileWidget>((row, index) =>
        {
            row.SetPlayerInfo(allPlayers[index], () => Choose(index));
            row.ToggleSelectStyle(index == selectIndex);
        });
        View.lastButton.onClick += () => Step(-1);
        View.nextButton.onClick += () => Step(1);
        ListenInput(InputEventId.CommonUIOnUpArrow, () => Step(-1));
        ListenInput(InputEventId.CommonUIOnDownArrow, () => Step(1));
        Listen(TipEvents.PressCommonBackButton, () => GoBack());
        allPlayers.AddRange(DataManager.Peds.Values);
        if (DataManager.Player is { } self)
            allPlayers.Add(self);
        Choose(allPlayers.Count - 1);
        View.nearbyPlayersConScrollView.Refresh<NearbyPlayerProfileWidget>(allPlayers.Count);
        MuiUtil.ShowGuideTip(new KeyGuide(KeyGuideType.Letter, "#返回", [KeyCaps.Back]));
        if (Define.platformType == EPlatformType.Mobile)
            MuiUtil.ShowCommonBackButton();
    }

    protected override void OnClose()
    {
        InputManager.ExitMode<CommonUiMode>();
        CursorManager.HideCursor();
        MuiTool.EffectTool?.ToggleScreenBlurEffect(false, 1);
        MuiUtil.ClearGuideTip();
        if (Define.platformType == EPlatformType.Mobile)
            MuiUtil.HideCommonBackButton();
        details?.Clear();
        View.nearbyPlayersConScrollView.Dispose();
    }

    void Step(int way)
    {
        if (allPlayers.Count > 0)
            Choose((selectIndex + way + allPlayers.Count) % allPlayers.Count);
    }

    void Choose(int index)
    {
        if (index == selectIndex || index < 0)
            return;
        var list = View.nearbyPlayersConScrollView;
        list.GetWidget<NearbyPlayerProfileWidget>(selectIndex)?.ToggleSelectStyle(false);
        selectIndex = index;
        list.GetWidget<NearbyPlayerProfileWidget>(index)?.ToggleSelectStyle(true);
        list.ScrollToIndex(index);
        details?.RefreshPlayerInfo(allPlayers[index]);
        View.crrrentNumberWaypointLabel.text = $"{index + 1}";
        View.maxNumberWaypointLabel.text = $"{allPlayers.Count}";
    }
}
