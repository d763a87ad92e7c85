using Veyra.Protocol;

namespace Veyra.World.Combat;

/// <summary>A blow that makes its target stagger.</summary>
public sealed class KeyFrameEventCollisionAsset : KeyFrameEventAsset
{
    /// <summary>Name of the stagger, from "Attack1" to "Attack3".</summary>
    public string keyFrameName = "";

    protected override void Meet(PlayerController attacker, NetEntity target)
    {
        MeleeReactions.Show(new TempKeyFrameEvent
            { KeyFrameName = keyFrameName, CastEntity = attacker.NetId, TargetEntity = target.NetId });
        NetCmd.KeyFrameEventCollision(new KeyFrameEventCollisionReq
            { KeyFrameName = keyFrameName, OwnerEntity = attacker.NetId, CollisionEntity = target.NetId });
        PlayerManager.SayWhyUnharmed(target.NetId);
    }
}
