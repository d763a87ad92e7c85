using Veyra.Config;
using Veyra.Protocol;
using static Veyra.Config.ConfigConst.GameplayFlag;

namespace Veyra.Play.Map;

/// <summary>Marks of people: the player, other players, wanted players and enemies.</summary>
public sealed partial class MapLegendControl
{
    /// <summary>Seconds between two requests for the players' positions.</summary>
    const float AskInterval = 1;

    readonly GetAllPlayerInfoReq getAllPlayerInfoReq = new();
    readonly HashSet<ulong> wantedRoles = [];
    bool enterScene;

    /// <summary>Seconds until the next request. It stays at 0 or below until the answer has arrived.</summary>
    float curCheckTime = AskInterval;

    /// <summary>Updates the marks of other players. In a match all are shown, in the city only the team.</summary>
    public void UpdatePedLegends(PBList<BriefPlayerInfo> playerList)
    {
        tempSet.Clear();
        for (var i = 0; i < playerList.Count; i++)
        {
            var info = playerList[i];
            if (info.EntityId == DataManager.PlayerEntityId || !IsInDungeon && info.TeamId != Team?.TeamId
                || wantedRoles.Contains(info.BaseInfo?.RoleId ?? 0))
                continue;
            tempSet.Add(info.EntityId);
            if (TryKeep(MapLegendType.Ped, info.EntityId, out var known))
            {
                ((MapPedLegend)known).RefreshPedInfo(info);
                continue;
            }
            var legend = GetLegend<MapPedLegend>(MapLegendType.Ped);
            legend.SetPedInfo(info);
            Add(legend);
        }
        RemoveOthers(MapLegendType.Ped);
    }

    static bool IsInDungeon => SceneManager.UniverseType == SceneTypeEnumProto.Dungeon;

    static TeamData? Team => DataManager.Player?.TeamInfo is { IsInTeam: true } team ? team.TeamInfo : null;

    void LoadPlayerLegend()
    {
        ClearPlayerLegend();
        var legend = GetLegend<MapPlayerLegend>(MapLegendType.Player);
        legend.id = DataManager.PlayerEntityId;
        legend.bindEntity = true;
        legend.RefreshEntityWorldPos();
        legend.LoadIconCfg(ConfigLoader.UICfg!.playerLegendIconId);
        Add(legend);
    }

    void ClearPlayerLegend() => Clear(MapLegendType.Player);

    async Task RequestScenePlayerData()
    {
        if (Team == null && !IsInDungeon)
            Clear(MapLegendType.Ped);
        // During a reconnect the client isn't in a scene, so the server can't answer.
        if (Team == null && !IsInDungeon || !NetManager.IsOnline)
        {
            curCheckTime = AskInterval;
            return;
        }
        var result = await NetCmd.GetAllScenePlayerInfo(getAllPlayerInfoReq);
        curCheckTime = AskInterval;
        if (result.IsOk())
            UpdatePedLegends(result.Data.PlayerInfo);
        else
            MLog.Error?.Log(LogModule.Map + "MapLegendControl: Request all player info failed, error: " + result.Error.msg);
    }

    /// <summary>Starts the requests again, because an answer may have been lost with the connection.</summary>
    void OnConnectionSucceed() => curCheckTime = AskInterval;

    /// <summary>Updates the marks of wanted players, which are numbered from 0 in the order of the list.</summary>
    void UpdateWantedPlayerLegend(WorldWantedInfo info)
    {
        if (DataManager.Player?.BaseInfo is not { } self)
            return;
        wantedRoles.Clear();
        tempSet.Clear();
        for (var i = 0; i < info.WantedList.Count; i++)
        {
            var wanted = info.WantedList[i];
            wantedRoles.Add(wanted.RoleId);
            if (wanted.RoleId == self.RoleId || wanted.Positions == null)
                continue;
            var id = (ulong)tempSet.Count;
            tempSet.Add(id);
            if (TryKeep(MapLegendType.WantedPlayer, id, out var known))
            {
                known.position = wanted.Positions.ToVec3();
                continue;
            }
            var legend = GetLegend<MapPedLegend>(MapLegendType.WantedPlayer);
            legend.id = id;
            legend.position = wanted.Positions.ToVec3();
            legend.LoadIconCfg(ConfigLoader.UICfg!.pedLegendIconId);
            Add(legend);
        }
        RemoveOthers(MapLegendType.WantedPlayer);
    }

    /// <summary>Updates the marks of characters that are fighting.</summary>
    void UpdateNpcLegends()
    {
        tempSet.Clear();
        foreach (var (id, npc) in DataManager.Npcs)
        {
            if (npc.BaseStatus is { IsDead: true } || npc.GASData?.GameplayFlags.ContainsKey(GAS_STATE_FIGHT_COMBAT) != true)
                continue;
            tempSet.Add(id);
            if (TryKeep(MapLegendType.Npc, id, out _))
                continue;
            var legend = GetLegend<MapNpcLegend>(MapLegendType.Npc);
            legend.SetNpcInfo(id);
            Add(legend);
        }
        RemoveOthers(MapLegendType.Npc);
    }
}
