using Engine.Animation;

namespace Veyra.World.Animation;

/// <summary>
/// Plays a sound at the object that a character uses, for all players nearby. The sound repeats when the timeline jumps back.
/// </summary>
public sealed class PlaySoundWithInteractObjClip : TimelineClipAsset
{
    const float FRAME_RATE = 60;

    public string soundName = "", stopSoundName = "";

    /// <summary>
    /// Start and stop in frames of the timeline, at 60 per second. With a stop frame of 0 the sound plays to its own end.
    /// </summary>
    public int startFrame, stopFrame;

    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) => new PlaySoundWithInteractObjBehaviour(this, player);

    sealed class PlaySoundWithInteractObjBehaviour(PlaySoundWithInteractObjClip asset, TimelinePlayer player) : TimelineBehaviour
    {
        bool isStarted, isStopped;

        TimelineComp? Owner => player.Object.GetInParents<PlayerController>()?.TimelineComp
            ?? player.Object.GetInParents<PedController>()?.GetComp<PedTimelineComp>() as TimelineComp;

        public override void OnClipFrame(object? bound, float time, float duration, float weight, float deltaTime)
        {
            var frame = (int)MathF.Round((float)player.Time * FRAME_RATE);
            if (asset.startFrame >= 0 && asset.soundName != "" && HasCome(ref isStarted, frame >= asset.startFrame))
                Owner?.PlaySoundWithInteractObj(asset.soundName, asset.stopSoundName);
            if (asset.stopFrame > 0 && asset.stopSoundName != "" && HasCome(ref isStopped, frame >= asset.stopFrame))
                Owner?.StopSoundWithInteractObj(asset.soundName);
        }

        /// <summary>
        /// Returns true if the condition holds now but didn't hold in the frame before. <paramref name="was"/> stores the condition for the
        /// next call.
        /// </summary>
        static bool HasCome(ref bool was, bool isNow)
        {
            var hasCome = isNow && !was;
            was = isNow;
            return hasCome;
        }
    }
}
