using Veyra.Protocol;

namespace Veyra.Play.Missions;

/// <summary>The teams of a running match or of its result. Updates keep the same objects, so widgets can hold on to them.</summary>
public sealed class GameInfoData
{
    public uint missionUnique;
    public readonly List<GameTeamData> teamList = [];

    public void UpdateData(uint unique, PBList<GameTeamProto> teams)
    {
        missionUnique = unique;
        Fit(teamList, teams.Count);
        for (var i = 0; i < teams.Count; i++)
            teamList[i].UpdateData(teams[i], i);
    }

    /// <summary>The player's own entry; null if there is none.</summary>
    public GamePlayerData? Own => teamList.SelectMany(static team => team.playerList)
        .FirstOrDefault(static player => player.entityId == DataManager.PlayerEntityId);

    public void Clear()
    {
        missionUnique = 0;
        teamList.Clear();
    }

    internal static void Fit<T>(List<T> list, int count) where T : new()
    {
        if (list.Count > count)
            list.RemoveRange(count, list.Count - count);
        while (list.Count < count)
            list.Add(new T());
    }
}
