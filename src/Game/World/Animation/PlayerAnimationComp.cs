/*
 * Extends the keyed animations of the player with a start event, the ground state for the feet and
 * the binding of timeline tracks. The tracks are bound in OnUpdate rather than when a timeline is
 * set, so a track that has lost its binding gets it again while the timeline runs.
 */
using System.Numerics;
using Engine.Animation;
using Veyra.Base.Authored;
using Veyra.Config;
using Key = Veyra.Config.ConfigEnum.TransitionKey;
using SceneObject = Engine.SceneObject;

namespace Veyra.World.Animation;

/// <summary>The local player's animations.</summary>
public sealed class PlayerAnimationComp : KeyedAnimationComp
{
    public Vector3 ClimbPoint { get; private set; }

    /// <summary>
    /// Plays the animation and raises an event that reports its start. The event doesn't tell which animation it is: its argument is always
    /// the same.
    /// </summary>
    public override PlayState? Play(Key key, AnimLayers layer = AnimLayers.Base)
    {
        // Sent before base.Play, so it goes out whatever that call returns.
        Owner?.GetComp<EventComp>()?.SendEvent(EntityEventId.PlayerAnimationPlay, (int)ConfigEnum.NpcTransitionKey.ReactionFlashDodge);
        return base.Play(key, layer);
    }

    public void SetClimbPoint(Vector3 value) => ClimbPoint = value;

    public override void OnUpdate(float deltaTime)
    {
        base.OnUpdate(deltaTime);
        // The cast requires that the owner is a PlayerController once GroundIk exists.
        if (GroundIk.Alive() is { } feet)
            feet.IsOnGround = ((PlayerController)Owner!).Motor.GroundingStatus.FoundAnyGround;
        if (TimelinePlayer.Alive() is not { Asset: not null, Time: > 0 } player)
            return;
        foreach (var track in player.Outputs)
            if (player.BindingOf(track) == null)
                BindToPlayer(player, track);
    }

    void BindToPlayer(TimelinePlayer player, TimelineTrack track)
    {
        // The name is tested before the type. A track that matches neither stays unbound and is
        // tested again at the next update.
        if (track.Name is "Player Animation Track" or "Animation Track" or "Player Layered Track")
            player.Bind(track, LayerPlayer);
        else if (track.BindingType == typeof(SceneObject))
            player.Bind(track, Owner!.Object);
    }
}
