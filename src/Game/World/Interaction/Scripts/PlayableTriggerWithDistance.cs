using Engine.Animation;
using Engine.Physics;

namespace Veyra.World.Interaction;

/// <summary>Plays a timeline as soon as somebody comes into its trigger, and the faster the nearer he is.</summary>
public sealed class PlayableTriggerWithDistance : Behaviour, ITriggerReceiver
{
    /// <summary>The timeline on its own object, if none is set.</summary>
    public TimelinePlayer? playableDirector;

    public string targetTag = "Player";

    /// <summary>From where the distance counts.</summary>
    public Transform? referenceObject;

    /// <summary>Metres at which it plays as fast as it was made, and how much faster it is for each metre nearer.</summary>
    public float distanceThreshold = 10, reducedPlaybackSpeed = 0.5f;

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
            director.Speed = Math.Max(1 + (distanceThreshold - Vector3.Distance(from.Position, there.Position)) * reducedPlaybackSpeed, minSpeed);
    }
}
