/*
 * Plays a pose's animation together with its effect, where a pending tip goes before an ordinary
 * pose. OnEnter and later ChangePose events run Strike, which first undoes the previous pose
 * through End and then reads the wanted id from the player's global data. The clip field links the
 * steps: Play fills it on success, End empties it, and OnUpdate leaves for MoveState while it is
 * empty. Otherwise the animation's end event leads there.
 */
using System.Numerics;
using Veyra.Base.Authored;
using Veyra.Config;

namespace Veyra.World.Player;

/// <summary>The player strikes the chosen pose, or tips a dancer.</summary>
public sealed class PoseState : DisplayState
{
    static readonly Vector3 besideHead = new(-0.203f, 0.474f, 0.009f);

    /// <summary>Layers that are hidden while the player tips a dancer.</summary>
    static readonly AnimLayers[] upper =
        [AnimLayers.Arms, AnimLayers.UpperBody, AnimLayers.AdditiveBodyDefault, AnimLayers.AdditiveUpperBody, AnimLayers.AdditiveArms];

    /// <summary>
    /// Holds the layer weights from before a tip, in the order of upper; meaningful while isTip is
    /// true.
    /// </summary>
    readonly float[] weights = new float[upper.Length];
    readonly PoseEffect effect = new();

    /// <summary>Path of the current animation; empty if there is none.</summary>
    string clip = "";

    bool isTip;

    public override void OnEnter()
    {
        base.OnEnter();
        EventManager.Subscribe(PlayerEvents.ChangePose, Strike);
        Strike();
    }

    public override void OnUpdate(float deltaTime)
    {
        if (clip == "")
            States.ChangeState<MoveState>();
        else
            base.OnUpdate(deltaTime);
    }

    public override void OnExit()
    {
        base.OnExit();
        EventManager.Unsubscribe(PlayerEvents.ChangePose, Strike);
        End();
    }

    void Strike()
    {
        // Must come first: after an earlier tip the layers are still at 0, and reading them below
        // without restoring them would save 0 as the weight to return to.
        End();
        var wanted = Owner.GlobalDataComp;
        if (wanted.HighHeelTipPoseId > 0)
        {
            var tip = ConfigLoader.TippingPoseDataMap.GetValueOrDefault(wanted.HighHeelTipPoseId);
            // Uses up the request, even if its id is unknown, so a later ChangePose without a new
            // tip reaches the ordinary pose.
            wanted.SetHighHeelTipPoseId(0);
            if (tip == null)
                return;
            isTip = true;
            // Other clients are sent a normal pose with the same animation, because tipping has no id of its own.
            wanted.SetPoseDataID(ConfigLoader.PoseDataMap.Values.FirstOrDefault(pose => pose.clipFilePath == tip.clipFilePath)?.id ?? 0);
            for (var i = 0; i < upper.Length; i++)
            {
                weights[i] = Animation.GetLayerWeight(upper[i]);
                Animation.SetLayerWeight(upper[i], 0);
            }
            Play(tip.clipFilePath);
            effect.Show(Owner, tip.effectFilePath, tip.effectBandType, tip.effectDelayTime,
                tip.effectDuration / 1000f, besideHead).Forget();
        }
        else if (ConfigLoader.PoseDataMap.TryGetValue(wanted.PoseDataID, out var pose))
        {
            Play(wanted.PoseClipPath ?? pose.clipFilePath);
            effect.Show(Owner, pose.effectFilePath, pose.effectBandType, pose.effectDelayTime).Forget();
        }
    }

    void Play(string path)
    {
        if (Animation.Play(path) is not { } movement)
            return;
        clip = path;
        movement.NormalizedTime = 0;
        Animation.SetTransitionEndEvent(path, () => States.ChangeState<MoveState>());
        EventManager.SendEvent(PlayerEvents.StartPose, movement.Length);
    }

    void End()
    {
        effect.End();
        // Without this, the end of the replaced animation could still send the player to
        // MoveState. It needs the old path, so clip is emptied afterwards.
        if (clip != "")
            Animation.SetTransitionEndEvent(clip, null);
        clip = "";
        if (!isTip)
            return;
        isTip = false;
        for (var i = 0; i < upper.Length; i++)
            Animation.SetLayerWeight(upper[i], weights[i]);
        EventManager.SendEvent(PlayerEvents.HighHeelTipPoseEnd);
    }
}
