using Veyra.Config;

namespace Veyra.Play.Matches;

/// <summary>Shows how many players are waiting for a match, and how many it needs.</summary>
public sealed class AwatingMatchWidget : UIWidget<AwatingMatchWidgetView>
{
    protected override Task OnCreate()
    {
        Listen(MatchEvents.MatchChanged, UpdateMemberInfo);
        UpdateMemberInfo();
        return Task.CompletedTask;
    }

    void UpdateMemberInfo()
    {
        var match = StoreManager.MatchInfo.Data;
        View.currentPlayersLabel.text = $"{match.PlayerCount}";
        if (ConfigLoader.DungeonMap.TryGetValue(match.DungeonId, out var game))
            View.maxPlayersLabel.text = $"/ {game.maxTeamNum * game.maxPlayerNumInTeam}";
    }
}
