/*
 * Chooses the animation of another player each frame from the state number in his TransformQueue
 * and the speed in PedTransformComp. The number holds the state above bit 16 and the sub-state
 * below. OnUpdate compares it with the one shown before to catch changes and landings, then looks
 * in three tables, for plights, starts and loops; what is in none of them swims or moves by speed.
 * Landings run on an additive layer of their own beside this.
 */
using Engine;
using Engine.Animation;
using Veyra.Gameplay.Lib;
using Veyra.Gameplay.Modules.BigWorld.PlayerFsm;
using Key = Veyra.Gameplay.Config.ConfigEnum.TransitionKey;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Shows what another player does: his state as his own game reports it, with legs as fast as he goes.
public sealed class PedAnimationComp : AnimationComp
{
    /// State and sub-state as they come from the player's own game.
    const int Move = 0, Jump = 1, Falling = 2, Crouch = 4, Dead = 11, Roll = 13, Revival = 14, NearDead = 16, Swim = 32, SubStates = 0xFFFF, StateShift = 16;

    /// Metres a second at which somebody walks, runs and swims.
    const float Still = 0.2f, WalkSpeed = 1.4f, RunSpeed = 4, SwimSpeed = 3;

    /// What stands here is played from its beginning each time; all else goes on by itself.
    static readonly Dictionary<int, Key> starts = new()
    {
        [Move << StateShift | 1] = Key.BaseRunStartLeft, [Move << StateShift | 2] = Key.BaseRunStartRight,
        [Move << StateShift | 3] = Key.BaseWalkStopLeft, [Move << StateShift | 4] = Key.BaseWalkStopRight,
        [Move << StateShift | 5] = Key.BaseRunStopLeft, [Move << StateShift | 6] = Key.BaseRunStopRight,
        [Jump << StateShift] = Key.JumpLaunchStand, [Jump << StateShift | 2] = Key.JumpLaunchMove,
        [Roll << StateShift] = Key.IdleRoll,
    };

    /// <summary>
    /// Asked for again each frame, with the pace set anew. A key is the whole number: Jump with
    /// sub-state 3 is 1 &lt;&lt; 16 | 3 = 65539.
    /// </summary>
    static readonly Dictionary<int, Key> loops = new()
    {
        [Move << StateShift | 12] = Key.Sprint, [Jump << StateShift | 1] = Key.JumpLoopStand, [Jump << StateShift | 3] = Key.JumpLoopMove,
        [Falling << StateShift] = Key.Falling, [Crouch << StateShift] = Key.BaseCrouchMove,
    };

    /// These are alike for men and women.
    static readonly Dictionary<int, string> plights = new() { [NearDead << StateShift] = DeadState.Clip, [Dead << StateShift] = DeadState.Clip, [Revival << StateShift] = RevivalState.Clip };

    PedController ped = null!;
    Dictionary<Key, Transition>? transitions;
    /// <summary>
    /// The state of the last frame, or -1 before the first. Shifted, -1 stays -1 and so equals no
    /// state.
    /// </summary>
    int shown = -1;
    /// <summary>
    /// Set only while a landing plays on the additive layer.
    /// </summary>
    PlayState? landing;
    GroundIk? feet;

    public bool HasHandFree => shown >> StateShift is not (Swim or NearDead or Dead or Revival);

    public override void OnUpdate(float deltaTime)
    {
        base.OnUpdate(deltaTime);
        // Without data or a queue he counts as state 0, which is Move.
        var state = ped.Data?.TransformQueue?.StateId ?? 0;
        if (feet.Alive() is { } ground)
            ground.IsOnGround = state >> StateShift is not (Jump or Falling or Swim or NearDead or Dead or Revival);
        // Sub-states 0 and 1 of Jump are the standing ones, 2 and 3 the moving ones. From 65537
        // (Jump, 1) to 0 he lands from standing; after Falling he lands as one who moves.
        if (shown >> StateShift is Jump or Falling && state >> StateShift == Move)
            Land(fromStanding: (shown & SubStates) < 2 && shown >> StateShift == Jump);
        if (plights.TryGetValue(state, out var plight))
        {
            // Who lies there already doesn't fall again for somebody who comes by.
            if (state != shown && plight != plights.GetValueOrDefault(shown) && Play(plight) is { } suffered)
                suffered.NormalizedTime = shown < 0 ? 1 : 0;
        }
        else if (starts.TryGetValue(state, out var start))
        {
            // Only a change starts it. Played anew each frame, it would never get beyond its
            // beginning.
            if (state != shown && Play(start) is { } begun)
                begun.NormalizedTime = 0;
        }
        else if (loops.TryGetValue(state, out var loop))
            SetPace(loop, Play(loop));
        else
            SetPace(Key.BaseMove, Play(state >> StateShift == Swim ? SwimmingKey() : Key.BaseMove));
        // Comes after the choices above, since they need the former state to notice a change.
        shown = state;
        // Once the landing has run through, its layer gets weight 0, or its last pose would stay
        // added to the body.
        if (landing is { NormalizedTime: >= 1 })
        {
            SetLayerWeight(AnimLayers.AdditiveBodyDefault, 0);
            landing = null;
        }
    }

    protected override void OnAdd(ICompOwner owner)
    {
        base.OnAdd(owner);
        (ped, shown) = ((PedController)owner, -1);
        LayerSetup.Apply(LayerPlayer, SetLayerWeight);
        feet = ped.Object.GetInChildren<GroundIk>(true);
        // Stays null when there is no configuration for the gender; Play by key then gives null
        // and shows nothing.
        transitions = AnimationManager.TryGetBaseConfig(ped.Data?.Gender ?? 1, out var config) ? config.transitions : null;
    }

    protected override void OnClear()
    {
        base.OnClear();
        (transitions, landing) = (null, null);
    }

    Key SwimmingKey() => ped.TransformComp.Speed < Still ? Key.SwimmingIdle : ped.TransformComp.Speed < SwimSpeed ? Key.SwimmingRun : Key.SwimmingSprint;

    /// <summary>
    /// Null when the key has no transition, so callers check before they touch the state.
    /// </summary>
    PlayState? Play(Key key, AnimLayers layer = AnimLayers.Base) =>
        transitions != null && transitions.TryGetValue(key, out var transition) ? LayerPlayer.Play(transition, (int)layer) : null;

    void SetPace(Key key, PlayState? state)
    {
        if (state is not { Transition.IsMixer: true })
            return;
        // Up to 1.4 m/s the parameter rises to 0.3, from there to 4 m/s up to 0.7, where it stops.
        // At 0.7 m/s it is 0.15, at 2.7 m/s it is 0.3 + 1.3 / 2.6 * 0.4 = 0.5. Crouching uses the
        // other axis and ends at 0.5.
        var speed = ped.TransformComp.Speed;
        state.Parameter = key == Key.BaseCrouchMove
            ? new Vector2(0, Math.Min(speed / WalkSpeed * 0.5f, 0.5f))
            : new Vector2(speed < WalkSpeed ? speed / WalkSpeed * 0.3f : Math.Min(0.3f + (speed - WalkSpeed) / (RunSpeed - WalkSpeed) * 0.4f, 0.7f), 0);
    }

    /// The knees give; the legs go on as they do.
    void Land(bool fromStanding)
    {
        landing = Play(fromStanding ? Key.JumpSituLand : Key.JumpLandAdditive, AnimLayers.AdditiveBodyDefault);
        // With nothing to play, the weight of the layer isn't raised.
        if (landing == null)
            return;
        landing.NormalizedTime = 0;
        ForceSetLayerWeight(AnimLayers.AdditiveBodyDefault, 0.8f);
    }
}
