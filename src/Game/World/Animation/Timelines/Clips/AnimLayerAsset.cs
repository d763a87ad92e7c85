/*
 * Holds an animation at speed 0 and writes its position at each clip frame, so that it follows the
 * timeline when that pauses or jumps. The animation plays on the LayerPlayer found below the bound
 * Controller.
 */
using Engine.Animation;

namespace Veyra.World.Animation;

/// <summary>Plays an animation whose progress follows the timeline.</summary>
public sealed class AnimLayerAsset : TimelineClipAsset
{
    public Transition? transitionAsset;

    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) => new AnimLayerClip(transitionAsset);

    sealed class AnimLayerClip(Transition? transition) : TimelineBehaviour
    {
        PlayState? state;

        public override void OnClipFrame(object? bound, float time, float duration, float weight, float deltaTime)
        {
            if (transition == null || (bound as Controller)?.Object.GetInChildren<LayerPlayer>() is not { } body)
                return;
            // Starts the animation at the first frame, and again if it has been stopped meanwhile.
            if (state is not { IsPlaying: true })
                state = body.Play(transition);
            state.Speed = 0;
            // At time 0.5, an animation of length 2 stands at 0.25.
            state.NormalizedTime = time / state.Length;
        }

        /// <summary>Lets the animation continue at its own speed.</summary>
        public override void OnClipEnd()
        {
            if (state != null)
                state.Speed = transition!.Speed;
            state = null;
        }
    }
}
