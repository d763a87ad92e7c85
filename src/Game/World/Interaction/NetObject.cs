using System.Globalization;
using Veyra.Base.Authored;

namespace Veyra.World.Interaction;

/// A thing in the world that the server keeps: what players use, open or take.
public sealed class NetObject : NetEntity
{
    /// Of what can be used, but doesn't say from where.
    const float UsualReach = 1.8f;

    const int Busy = Config.ConfigConst.GameplayFlag.ENTITY_FEATURE_TEST_INTERACTING;

    static readonly List<FlaggedPart> parts = [];

    double askedAt = double.MinValue;

    public override EntityType EntityType => EntityType.NetObject;

    public NetObjectData? Data { get; private set; }

    /// What designers say of its kind; null for none.
    public Character? Kind { get; private set; }

    /// Where one stands who uses it, and where he looks. Without one it is used from where he stands.
    public Transform? CasterRoot { get; private set; }

    /// Metres from which it can be used; 0 when it can't be.
    public float Reach => Data?.GASData is not { InteractBehaviorUniqueId: not 0 and var id } abilities ? 0
        : abilities.Behaviors.GetValueOrDefault(id)?.InteractableBehaviorData?.InteractableDistance is > 0 and var metres ? metres
        : UsualReach;

    /// How one sits or lies on it; null for what is no furniture.
    public InteractTransitionAssetItem? Transition { get; private set; }

    public int AssetFlag => Data?.EditorInfoData?.AssetFlag ?? 0;

    /// Of a seat: nobody of the city has it. Asked twice a second at most.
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

    /// The player is about to sit here: nobody of the city shall be in his way.
    public void Reserve()
    {
        if (Transition != null && !IsLeftFree && askedAt == Time.UnscaledNow)
            MetrovaEvent.SendEvent(CityEvents.SeatNeeded, Transform.Position);
    }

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

    /// Where a player sits, nobody of the city sits down.
    void TellCity(int flag)
    {
        if (flag == Busy && this.Alive() != null)
            MetrovaEvent.SendEvent(CityEvents.SeatTaken, Transform.Position, HasFlag(Busy));
    }
}
