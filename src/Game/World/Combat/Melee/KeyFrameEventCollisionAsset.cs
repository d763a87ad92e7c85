using Veyra.Protocol;

namespace Veyra.World.Combat;

/// A blow that makes who is struck stagger.
public sealed class KeyFrameEventCollisionAsset : KeyFrameEventAsset
{
    /// "Attack1" to "Attack3": how he staggers.
    public string keyFrameName = "";

    protected override void Meet(PlayerController attacker, NetEntity target)
    {
        MeleeReactions.Show(new TempKeyFrameEvent { KeyFrameName = keyFrameName, CastEntity = attacker.NetId, TargetEntity = target.NetId });
        NetCmd.KeyFrameEventCollision(new KeyFrameEventCollisionReq
            { KeyFrameName = keyFrameName, OwnerEntity = attacker.NetId, CollisionEntity = target.NetId });
        PlayerManager.SayWhyUnharmed(target.NetId);
    }
}
