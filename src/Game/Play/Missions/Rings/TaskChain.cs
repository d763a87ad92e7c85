using Veyra.Protocol;

namespace Veyra.Play.Missions;

/// <summary>
/// A mission with a ring in the city, and the player's progress in it. The server sends each as a task chain, whose id is that of the
/// mission.
/// </summary>
public sealed class TaskChain(int id)
{
    public int Id => id;

    public string Name { get; private set; } = "";

    public string Source { get; private set; } = "";

    /// <summary>Id of the mission if the player can begin it now; 0 if not.</summary>
    public int EntryId { get; private set; }

    /// <summary>Pay for this mission in hundredths of a yuan.</summary>
    public int Pay { get; private set; }

    /// <summary>The current task; null if the server gives no details.</summary>
    public TaskDefinitionProto? Task { get; private set; }

    public string Objective { get; private set; } = "";

    public void UpdateChainInfo(TaskChainDefinitionProto chainInfo)
    {
        (Name, Source) = (chainInfo.TaskChainName ?? "", chainInfo.TaskChainSource ?? "");
        (EntryId, Pay) = (chainInfo.TaskChainEntry, chainInfo.Pay);
        if (chainInfo.TaskDefiniton is not { } task)
            return;
        (Task ??= new()).CloneFrom(task);
        Objective = task.TaskStage?.Objective ?? "";
    }

    /// <summary>Updates the text of the goal. Returns false if it belongs to another stage than the current one.</summary>
    public bool UpdateObjective(UpdateMissionObjectiveInfo news)
    {
        if (Task?.TaskId != news.MissionId || Task.TaskStage?.TaskStageId != news.MissionStageId)
            return false;
        Objective = news.ObjectiveText ?? "";
        return true;
    }
}
