using Engine.Animation;
using Engine.Physics;

namespace Veyra.World.Interaction;

/// <summary>
/// Plays a timeline when a body with the right tag enters the trigger. The closer it gets, the faster the timeline plays.
/// </summary>
public sealed class PlayableTriggerWithDistance : Behaviour, ITriggerReceiver
{
    /// <summary>The timeline to play; null for the one on this object.</summary>
    public TimelinePlayer? playableDirector;

    public string targetTag = "Player";

    /// <summary>Object from which the distance is measured.</summary>
    public Transform? referenceObject;

    /// <summary>Distance in metres at which the timeline plays at normal speed.</summary>
    public float distanceThreshold = 10;

    /// <summary>Increase in playback speed per metre below <see cref="distanceThreshold"/>.</summary>
    public float reducedPlaybackSpeed = 0.5f;

    public float minSpeed = 0.4f;

    Transform? visitor;

    void ITriggerReceiver.OnTriggerEnter(Collider other)
    {
        if (other.Object.Tag != targetTag)
            return;
        visitor = other.Transform;
        Director?.Play();
    }

    TimelinePlayer? Director => playableDirector.Alive() ?? Get<TimelinePlayer>();

    protected override void Update()
    {
        if (visitor.Alive() is { } there && referenceObject.Alive() is { } from && Director is { IsPlaying: true } director)
        {
            var nearer = distanceThreshold - Vector3.Distance(from.Position, there.Position);
            director.Speed = Math.Max(1 + nearer * reducedPlaybackSpeed, minSpeed);
        }
    }
}
