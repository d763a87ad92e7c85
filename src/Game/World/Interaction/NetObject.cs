using System.Globalization;
using Veyra.Base.Authored;

namespace Veyra.World.Interaction;

/// <summary>An object of the server that players can use, open or take.</summary>
public sealed class NetObject : NetEntity
{
    /// <summary>Maximum distance in metres at which players can use an object that sets no distance of its own.</summary>
    const float UsualReach = 1.8f;

    const int Busy = Config.ConfigConst.GameplayFlag.ENTITY_FEATURE_TEST_INTERACTING;

    static readonly List<FlaggedPart> parts = [];

    double askedAt = double.MinValue;
    bool isSeatTaken;

    public override EntityType EntityType => EntityType.NetObject;

    public NetObjectData? Data { get; private set; }

    /// <summary>Definition of the object's type; null if it has none.</summary>
    public Character? Kind { get; private set; }

    /// <summary>
    /// Marks where the player stands to use the object, and the direction to face. If null, the player doesn't have to move.
    /// </summary>
    public Transform? CasterRoot { get; private set; }

    /// <summary>Maximum distance in metres at which the player can use the object; 0 if it can't be used.</summary>
    public float Reach => Data?.GASData is not { InteractBehaviorUniqueId: not 0 and var id } abilities ? 0
        : abilities.Behaviors.GetValueOrDefault(id)?.InteractableBehaviorData?.InteractableDistance is > 0 and var metres ? metres
        : UsualReach;

    /// <summary>Animations for sitting or lying on the object; null unless it is furniture.</summary>
    public InteractTransitionAssetItem? Transition { get; private set; }

    public int AssetFlag => Data?.EditorInfoData?.AssetFlag ?? 0;

    /// <summary>For seats: true if no NPC or pedestrian uses it. Checked at most twice a second.</summary>
    public bool IsLeftFree
    {
        get
        {
            if (Time.UnscaledNow - askedAt < 0.5)
                return field;
            askedAt = Time.UnscaledNow;
            field = !MonsterManager.IsAnyoneAt(Transform.Position);
            if (field)
                MetrovaEvent.SendEvent(CityEvents.SeatAsked, Transform.Position, isFree => field = isFree);
            return field;
        }
    }

    /// <summary>Clears the seat of pedestrians, because the player is about to sit down.</summary>
    public void Reserve()
    {
        if (Transition != null && !IsLeftFree && askedAt == Time.UnscaledNow)
            MetrovaEvent.SendEvent(CityEvents.SeatNeeded, Transform.Position);
    }

    /// <summary>
    /// The player's latest command for the object, and the time until which it can't be chosen again. This covers the server's answer and a
    /// moment after it, when the object doesn't show the result yet.
    /// </summary>
    internal (int Command, double Until) Chosen { get; set; }

    internal bool IsChosen(int command) => Chosen.Command == command && Time.UnscaledNow < Chosen.Until;

    public bool HasFlag(int flag) => Data?.GASData?.GameplayFlags.ContainsKey(flag) == true;

    protected override async Task OnInit(BaseData data)
    {
        BaseData = Data = (NetObjectData)data;
        SetNetId(data.EntityId);
        this.AddComp<EventComp>();
        this.AddComp<ActorComp>();
        this.AddComp<GASComp>();
        if (Data is { ObjectStatusData: not null, BaseStatusData: not null })
            this.AddComp<NetObjectDamageComp>();
        CasterRoot = Transform.Find("CasterRoot");
        Transition = int.TryParse(Data.EditorInfoData?.EditorGuid, CultureInfo.InvariantCulture, out var flag)
            ? FlagData.InteractTransitionDB.GetValueOrDefault(flag) : null;
        Kind = await EditorConfigManager.LoadConfig<Character>(Data.EditorInfoData?.EditorGuid);
        if (this.Alive() == null)
            return;
        if (Transition != null && Data.GASData is { } abilities)
        {
            abilities.Listen<int>(DataSignalType.GASGameplayFlagAdd, TellCity);
            abilities.Listen<int>(DataSignalType.GASGameplayFlagRemove, TellCity);
            if (HasFlag(Busy))
                TellCity(Busy);
        }
        if (Get<FSCHandler>() is { } script && Data.GASData is { } flags)
        {
            flags.Listen<int>(DataSignalType.GASGameplayFlagAdd, flag => script.Alive()?.OnFlagChange(flag, isOn: true));
            flags.Listen<int>(DataSignalType.GASGameplayFlagRemove, flag => script.Alive()?.OnFlagChange(flag, isOn: false));
        }
        ScatteredFind.Begin(this);
        Object.GetAllInChildren(parts);
        foreach (var part in parts)
            part.Begin(this);
        parts.Clear();
    }

    /// <summary>Frees the seat for pedestrians. If somebody still sits there, it is reported as taken again with the next body.</summary>
    protected override void OnDispose() => TellCity(isTaken: false);

    void TellCity(int flag)
    {
        if (flag == Busy && this.Alive() != null)
            TellCity(HasFlag(Busy));
    }

    /// <summary>Tells the city simulation whether a player uses this seat, so that pedestrians avoid it.</summary>
    void TellCity(bool isTaken)
    {
        if (isTaken == isSeatTaken)
            return;
        isSeatTaken = isTaken;
        MetrovaEvent.SendEvent(CityEvents.SeatTaken, Transform.Position, isTaken);
    }
}
