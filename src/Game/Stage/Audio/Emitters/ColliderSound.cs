using Engine.Physics;

namespace Veyra.Stage.Audio.Emitters;

/// <summary>Plays sounds when something hits the object, enters it or leaves it.</summary>
public sealed class ColliderSound : TriggerHandler
{
    public string[] EnterEvents { get; set; } = [];

    public string[] ExitEvents { get; set; } = [];

    /// <summary>Name of the sound parameter that receives the speed of a collision, multiplied by <see cref="ValueScale"/>.</summary>
    public string CollisionForceRTPC { get; set; } = "";

    public float ValueScale { get; set; } = 1;

    public override void OnTriggerEnter(Collider other) => Play(EnterEvents, other);

    public override void OnTriggerExit(Collider other) => Play(ExitEvents, other);

    public override void OnCollisionEnter(in Contact contact)
    {
        if (EnterEvents.Length > 0)
            AudioManager.SetRtpcValue(CollisionForceRTPC, contact.Velocity.Length() * ValueScale, TargetOf(contact.Other));
        Play(EnterEvents, contact.Other);
    }

    public override void OnCollisionExit(Collider own, Collider other)
    {
        if (!other.IsDestroyed)
            Play(ExitEvents, other);
    }

    void Play(string[] events, Collider other)
    {
        if (!Concerns(other))
            return;
        foreach (var name in events)
            AudioManager.Play3DAudioAt(name, TargetOf(other));
    }
}
