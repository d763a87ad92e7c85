using Veyra.Base.Authored;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.World.Interaction;

/// What the player does at a thing after the server has agreed: the timeline of the thing's kind, and for some a key game that must be
/// won on the way. One object serves all interactions of its type.
public abstract class OperationBase(ConfigEnum.InteractType type)
{
    public ConfigEnum.InteractType Type => type;

    public ulong EntityId { get; private set; }

    public int AbilityId { get; private set; }

    public int CommandId { get; private set; }

    public bool IsRunning { get; private set; }

    /// How hard the game is with this thing.
    protected InteractOperationInfo Rules { get; private set; } = new();

    protected static PlayerTimelineComp? Timeline => PlayerManager.Controller.Alive()?.TimelineComp;

    /// False for a thing without a timeline, or one whose key game nobody has described: then nothing is played.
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

    /// Done, or broken off: its timeline ends with it.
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

    /// The timeline goes on from where it waited.
    protected static void GoOn()
    {
        if (Timeline is { TimelineDirectorState: TimelineDirectorState.Pause } paused)
            paused.Continue();
    }
}
