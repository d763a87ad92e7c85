/*
 * Turns the point of impact, which must be set in From before the state is entered, into a short
 * slide away from it and a matching stumble.
 */
namespace Veyra.World.Npcs;

/// <summary>The NPC stumbles away from a character who has run into it.</summary>
public sealed class HumanBumpedSubState : HumanReflexSubState
{
    const string Stumble = "Animation/Transitions/Player/Interact/anim_npc_bebumped_";

    public Vector3 From { get; set; }

    public override void OnEnter()
    {
        base.OnEnter();
        var away = AwayFrom(From);
        var side = Owner.Transform.DirectionToLocal(-away);
        Face(Owner.Transform.Forward);
        Carry(away * 0.55f, 0.4f);
        // The longer local axis decides, and a tie counts as front or back: an impact from (0.8,
        // 0, 0.6) gives "right".
        var from = MathF.Abs(side.Z) >= MathF.Abs(side.X) ? side.Z > 0 ? "front" : "back" : side.X > 0 ? "right" : "left";
        PlayOnce(Stumble + from + ".asset");
    }
}
