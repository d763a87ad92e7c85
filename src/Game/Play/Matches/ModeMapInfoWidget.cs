using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Matches;

/// What is played behind a door: for how many, and what one may bring home.
public sealed class ModeMapInfoWidget : UIWidget<ModeMapInfoWidgetView>
{
    readonly List<MapAvailableItemWidget> rewards = [];
    int entrance;
    int fillings;

    public void SetInfo(int dungeonEntranceId)
    {
        if (!ConfigLoader.DungeonEntranceMap.TryGetValue(entrance = dungeonEntranceId, out var row) || !ConfigLoader.DungeonMap.TryGetValue(row.easy, out var game))
            return;
        ShowWhoLeads();
        View.backTextLabel.text = row.gameType;
        View.titleLabelPro.value = game.title;
        View.countLabel.text = Phrase.Of("{0}-{1}人", game.minPlayerNumInTeam, game.maxPlayerNumInTeam);
        MuiUtil.ShowPicture(View.bannerImage, game.detailIcon).Forget();
        var hardest = row.hard != 0 ? row.hard : row.medium != 0 ? row.medium : row.easy;
        MapAvailableItemWidget.Fill(View.availableItemScrollView, rewards, ConfigLoader.DungeonMap[hardest].rewards, ++fillings, () => fillings).Forget();
    }

    protected override Task OnCreate()
    {
        foreach (var unused in new Element[] { View.difficultyGroup, View.easyButton, View.normalButton, View.hellButton })
            unused.Style.Display = Display.None;
        View.selectButton.onClick = () => ModeSelectPanel.Open(entrance, ConfigEnum.GameLevel.Easy).Forget();
        Listen(TeamEvents.UpdateTeamInfo, ShowWhoLeads);
        return Task.CompletedTask;
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(rewards);

    void ShowWhoLeads()
    {
        var mayStart = !TeamManager.IsInTeam || TeamManager.IsLeader;
        View.selectLabelPro.value = mayStart ? "#开启行动" : "#只有队长才能开启行动";
        View.selectButton.SetClass("disable", !mayStart);
        View.selectButton.IsEnabled = mayStart;
    }
}
