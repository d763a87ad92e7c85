using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Matches;

/// <summary>Card of an entrance: the match, the number of players and the possible rewards.</summary>
public sealed class ModeMapInfoWidget : UIWidget<ModeMapInfoWidgetView>
{
    readonly List<MapAvailableItemWidget> rewards = [];
    int entrance;
    int fillings;

    public void SetInfo(int dungeonEntranceId)
    {
        entrance = dungeonEntranceId;
        if (Show(entrance, View.backTextLabel, View.titleLabelPro, View.countLabel, View.bannerImage) is not { } prizes)
            return;
        ShowWhoLeads();
        MapAvailableItemWidget.Fill(View.availableItemScrollView, rewards, prizes, ++fillings, () => fillings).Forget();
    }

    /// <summary>Names the key that has the same effect as the button; none if it is empty. Can be called in each frame.</summary>
    internal void ShowKey(string cap)
    {
        if (View.keyLabelPro.value == cap && cap.Length > 0 == View.keyLabelPro.IsShown)
            return;
        View.keyLabelPro.value = cap;
        View.keyLabelPro.IsShown = cap.Length > 0;
    }

    /// <summary>Fills a card. Returns the rewards of the highest difficulty; null if the entrance is unknown.</summary>
    internal static List<int>? Show(int entrance, MLabel kind, MLabelPro title, MLabel count, Element banner)
    {
        if (!ConfigLoader.DungeonEntranceMap.TryGetValue(entrance, out var row)
            || !ConfigLoader.DungeonMap.TryGetValue(row.easy, out var game))
            return null;
        kind.text = row.gameType;
        title.value = game.title;
        count.text = Phrase.Of("{0}-{1}人", game.minPlayerNumInTeam, game.maxTeamNum * game.maxPlayerNumInTeam);
        MuiUtil.ShowPicture(banner, game.detailIcon).Forget();
        return ConfigLoader.DungeonMap[row.hard != 0 ? row.hard : row.medium != 0 ? row.medium : row.easy].rewards;
    }

    protected override Task OnCreate()
    {
        foreach (var unused in new Element[] { View.difficultyGroup, View.easyButton, View.normalButton, View.hellButton })
            unused.IsShown = false;
        ShowKey("");
        View.selectButton.onClick = () => ModeSelectPanel.Open(entrance).Forget();
        Listen(TeamEvents.UpdateTeamInfo, ShowWhoLeads);
        return Task.CompletedTask;
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(rewards);

    void ShowWhoLeads()
    {
        var leads = !TeamManager.IsInTeam || TeamManager.IsLeader;
        // Once the leader has chosen a match, the HUD asks the members whether they are ready, and shows their answer.
        View.selectButton.IsShown = leads || TeamManager.MatchData is not { TargetDungeon: > 0 };
        View.selectLabelPro.value = leads ? "#开启行动" : "#只有队长才能开启行动";
        View.selectButton.SetClass("disable", !leads);
        View.selectButton.IsEnabled = leads;
    }
}
