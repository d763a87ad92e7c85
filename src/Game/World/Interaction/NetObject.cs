using System.Globalization;
using Veyra.Base.Authored;

namespace Veyra.World.Interaction;

/// A thing in the world that the server keeps: what players use, open or take.
public sealed class NetObject : NetEntity
{
    /// Of what can be used, but doesn't say from where.
    const float UsualReach = 1.8f;

    static readonly List<FlaggedPart> parts = [];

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

    public bool HasFlag(int flag) => Data?.GASData?.GameplayFlags.ContainsKey(flag) == true;

    protected override async Task OnInit(BaseData data)
    {
        BaseData = Data = (NetObjectData)data;
        SetNetId(data.EntityId);
        this.AddComp<EventComp>();
        CasterRoot = Transform.Find("CasterRoot");
        Transition = int.TryParse(Data.EditorInfoData?.EditorGuid, CultureInfo.InvariantCulture, out var flag)
            ? FlagData.InteractTransitionDB.GetValueOrDefault(flag) : null;
        Kind = await EditorConfigManager.LoadConfig<Character>(Data.EditorInfoData?.EditorGuid);
        if (this.Alive() == null)
            return;
        Object.GetAllInChildren(parts);
        foreach (var part in parts)
            part.Begin(this);
        parts.Clear();
    }
}
