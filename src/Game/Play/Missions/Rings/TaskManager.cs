using Veyra.Protocol;

namespace Veyra.Play.Missions;

/// <summary>Holds the missions that have a ring in the city, by id.</summary>
public static class TaskManager
{
    static readonly SortedDictionary<int, TaskChain> taskChains = [];

    public static IReadOnlyDictionary<int, TaskChain> TaskChains => taskChains;

    /// <summary>Returns the present pay for a mission as text; empty if the server hasn't reported it.</summary>
    public static string PayOf(int mission) =>
        taskChains.TryGetValue(mission, out var chain) && chain.Pay > 0 ? MissionMoney.Promise(chain.Pay) : "";

    public static void UpdateTaskChainsInfo(TaskChainDefinitionProto chainInfo)
    {
        if (!taskChains.TryGetValue(chainInfo.TaskChainId, out var chain))
            taskChains[chainInfo.TaskChainId] = chain = new TaskChain(chainInfo.TaskChainId);
        chain.UpdateChainInfo(chainInfo);
        MissionManager.entranceHandle.Offer(chain.Id, chain.EntryId);
        if (chainInfo.IsCalling)
            MissionCall.Offer(chain.EntryId).Forget();
    }

    public static void UpdateTaskStageObjective(UpdateMissionObjectiveInfo request)
    {
        if (taskChains.TryGetValue(request.MissionChainId, out var chain) && !chain.UpdateObjective(request))
            MLog.Error?.Log(LogModule.Gameplay + "TaskManager UpdateTaskStageObjective: Update stage objective failed.");
    }

    internal static void Clear() => taskChains.Clear();
}
