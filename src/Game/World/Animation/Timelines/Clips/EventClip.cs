using Engine.Animation;

namespace Veyra.World.Animation;

/// <summary>
/// Sends a request to the local player's timeline component. A clip with a key game repeats until the player has won the game.
/// </summary>
public sealed class EventClip : TimelineClipAsset
{
    public TimelineEventParam eventParam = new();

    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) => new EventBehaviour(eventParam, player);

    sealed class EventBehaviour(TimelineEventParam param, TimelinePlayer player) : TimelineBehaviour
    {
        /// <summary>If the player hasn't won a key game this many seconds before the end of its clip, the clip repeats.</summary>
        const float Edge = 0.2f;

        bool isTold;

        public override void OnClipFrame(object? bound, float time, float duration, float weight, float deltaTime)
        {
            // Timelines of other players follow the server's records instead.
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
