using Engine.Animation;

namespace Veyra.World.Animation;

/// Tells the local player's timeline component what the timeline asks of the interaction that it shows. One about a key game lasts: at
/// its end the timeline goes back to its beginning, until the game is won.
public sealed class EventClip : TimelineClipAsset
{
    public TimelineEventParam eventParam = new();

    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) => new EventBehaviour(eventParam, player);

    sealed class EventBehaviour(TimelineEventParam param, TimelinePlayer player) : TimelineBehaviour
    {
        /// Seconds before the end of a game's clip at which it begins anew.
        const float Edge = 0.2f;

        bool isTold;

        public override void OnClipFrame(object? bound, float time, float duration, float weight, float deltaTime)
        {
            // Those of others show what the server says of them.
            if (player.Object.GetInParents<PlayerController>() is not { TimelineComp: { } timeline })
                return;
            if (param.eventType == ETimeLineEvent.InteractQte)
                timeline.OnQte(param, player.Time - time, player.Time - time + duration, isAtEnd: time >= duration - Edge);
            else if (!isTold)
            {
                isTold = true;
                timeline.TriggerEvent(param);
            }
        }
    }
}
