using Veyra.Protocol;

namespace Veyra.Play.Missions;

/// A story line, and how far it is.
public sealed class TaskChain(int id)
{
    public int Id => id;

    public string Name { get; private set; } = "";

    public string Source { get; private set; } = "";

    /// The mission that one can begin now; 0 for none.
    public int EntryId { get; private set; }

    /// <summary>Hundredths that the mission earns the player now.</summary>
    public int Pay { get; private set; }

    /// Null for a line that tells no more of itself.
    public TaskDefinitionProto? Task { get; private set; }

    public string Objective { get; private set; } = "";

    public void UpdateChainInfo(TaskChainDefinitionProto chainInfo)
    {
        (Name, Source, EntryId, Pay) = (chainInfo.TaskChainName ?? "", chainInfo.TaskChainSource ?? "", chainInfo.TaskChainEntry, chainInfo.Pay);
        if (chainInfo.TaskDefiniton is not { } task)
            return;
        (Task ??= new()).CloneFrom(task);
        Objective = task.TaskStage?.Objective ?? "";
    }

    /// False when it is told of another stage than the current one.
    public bool UpdateObjective(UpdateMissionObjectiveInfo news)
    {
        if (Task?.TaskId != news.MissionId || Task.TaskStage?.TaskStageId != news.MissionStageId)
            return false;
        Objective = news.ObjectiveText ?? "";
        return true;
    }
}
