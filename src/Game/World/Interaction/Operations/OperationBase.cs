using Veyra.Base.Authored;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.World.Interaction;

/// <summary>
/// Base of interactions with a timeline, some with a key game that the player has to win. One instance serves all interactions of its type.
/// </summary>
public abstract class OperationBase(ConfigEnum.InteractType type)
{
    public ConfigEnum.InteractType Type => type;

    public ulong EntityId { get; private set; }

    public int AbilityId { get; private set; }

    public int CommandId { get; private set; }

    public bool IsRunning { get; private set; }

    /// <summary>Difficulty of the key game at the current object.</summary>
    protected InteractOperationInfo Rules { get; private set; } = new();

    protected static PlayerTimelineComp? Timeline => PlayerManager.Controller.Alive()?.TimelineComp;

    /// <summary>Starts the interaction. Returns false if the object has no timeline, or no settings for a key game.</summary>
    public bool Begin(ulong entityId, int abilityId, int commandId)
    {
        if (!NetObjectManager.TryQuery(entityId, out var thing) || Timeline is not { } timeline
            || !FlagData.TimelineDB.ContainsKey(thing.AssetFlag))
            return false;
        if (FlagData.InteractOperationDB.GetValueOrDefault(thing.AssetFlag) is { } rules)
            Rules = rules;
        else if (type != ConfigEnum.InteractType.PlayTimeline)
            return false;
        (EntityId, AbilityId, CommandId, IsRunning) = (entityId, abilityId, commandId, true);
        Reset();
        timeline.Play(thing.AssetFlag, entityId);
        OnBegin(thing);
        return true;
    }

    public void Update(float deltaTime)
    {
        if (IsRunning)
            OnUpdate(deltaTime);
    }

    /// <summary>Ends the interaction and its timeline, whether it is complete or cancelled.</summary>
    public void End()
    {
        if (!IsRunning)
            return;
        IsRunning = false;
        CloseUi();
        Timeline?.Stop();
    }

    public void OpenUi() => EventManager.SendEvent(InteractionEvents.GameBegins, type);

    public void CloseUi() => EventManager.SendEvent(InteractionEvents.GameEnds);

    public abstract bool IsFinish();

    protected abstract void Reset();

    protected virtual void OnBegin(NetObject thing) { }

    protected virtual void OnUpdate(float deltaTime) { }

    /// <summary>Resumes a paused timeline.</summary>
    protected static void GoOn()
    {
        if (Timeline is { TimelineDirectorState: TimelineDirectorState.Pause } paused)
            paused.Continue();
    }
}
