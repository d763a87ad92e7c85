/*
 * Shows the shove at once and then reports the hit, because MeleeReactions ignores the server's
 * report of the local player's own blows.
 */
namespace Veyra.World.Combat;

/// <summary>A swing or a push that drives its target back.</summary>
public sealed class KeyFrameEventMeleeAsset : KeyFrameEventAsset
{
    const int Fists = 20100;

    /// <summary>
    /// An NPC is driven back 0.9 m if true, otherwise 1.5 m; for another player the shove ignores
    /// this value.
    /// </summary>
    public bool isPush;

    protected override void Meet(PlayerController attacker, NetEntity target)
    {
        var from = attacker.Transform.Position;
        MeleeReactions.Shove(attacker.NetId, target.NetId, from, isPush);
        PlayerManager.CollectLocalHitDamageInfo(new DamageInfo(attacker.NetId, AttackerType.Player, Fists, isPush ? 1 : 0, from,
            (from + target.Transform.Position) / 2, HitKinds.Fist, target.NetId, BodyPart: 1, Distance: 0));
    }
}
