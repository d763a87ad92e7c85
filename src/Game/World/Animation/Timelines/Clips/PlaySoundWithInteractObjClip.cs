using Engine.Animation;

namespace Veyra.World.Animation;

/// <summary>A sound of the thing that somebody works at, for all who see him. When the timeline goes back, it is heard again.</summary>
public sealed class PlaySoundWithInteractObjClip : TimelineClipAsset
{
    const float FRAME_RATE = 60;

    public string soundName = "", stopSoundName = "";

    /// <summary>Frames of the timeline, 60 a second. Without a frame to stop at the sound goes on to its own end.</summary>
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

        /// True once each time the frame is reached.
        static bool HasCome(ref bool was, bool isNow)
        {
            var hasCome = isNow && !was;
            was = isNow;
            return hasCome;
        }
    }
}
