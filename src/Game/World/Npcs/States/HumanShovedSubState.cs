using Key = Veyra.Config.ConfigEnum.NpcTransitionKey;

namespace Veyra.World.Npcs;

/// <summary>The NPC is driven back by a push or a heavy blow.</summary>
public sealed class HumanShovedSubState : HumanReflexSubState
{
    public Vector3 From { get; set; }

    public float Metres { get; set; }

    public override void OnEnter()
    {
        base.OnEnter();
        var away = AwayFrom(From);
        var isFront = Vector3.Dot(Owner.Transform.Forward, away) <= 0;
        Face(isFront ? -away : away);
        Carry(away * Metres, 0.5f);
        PlayOnce(isFront ? Key.ShovedFront : Key.ShovedBack);
    }
}
