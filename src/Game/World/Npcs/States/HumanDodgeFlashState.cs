using Key = Veyra.Config.ConfigEnum.NpcTransitionKey;

namespace Veyra.World.Npcs;

/// Out of the way of what is too high to leap over, in the blink of an eye.
public sealed class HumanDodgeFlashState : HumanReflexSubState
{
    const float Metres = 3, Seconds = 0.2f;

    public Vector3 Way { get; set; }

    public override void OnEnter()
    {
        base.OnEnter();
        var way = Vector3.Normalize(Way) * Metres;
        Face(way);
        Carry(way, Seconds);
        PlayOnce(Key.ReactionFlashDodge);
    }
}
