using Engine.Physics;

namespace Veyra.Stage.Audio.Emitters;

/// <summary>Base class of components that become active when their object is enabled or touched, and inactive afterwards.</summary>
public abstract class TriggerHandler : Behaviour, ITriggerReceiver, ICollisionReceiver
{
    public TriggerCondition SetOn { get; set; }

    /// <summary>Whether the component acts on the object that touched it instead of on its own.</summary>
    public bool PostFromOther { get; set; }

    /// <summary>Types of objects to which the component reacts. None stands for all.</summary>
    public AudioTags MatchTags { get; set; }

    public virtual void Activate(SceneObject source) { }

    public virtual void Deactivate(SceneObject source) { }

    public virtual void OnTriggerEnter(Collider other)
    {
        if (SetOn == TriggerCondition.TriggerEnterExit && Concerns(other))
            Activate(TargetOf(other));
    }

    public virtual void OnTriggerExit(Collider other)
    {
        if (SetOn == TriggerCondition.TriggerEnterExit && Concerns(other))
            Deactivate(TargetOf(other));
    }

    public virtual void OnCollisionEnter(in Contact contact)
    {
        if (SetOn == TriggerCondition.CollisionEnterExit && Concerns(contact.Other))
            Activate(TargetOf(contact.Other));
    }

    public virtual void OnCollisionExit(Collider own, Collider other)
    {
        if (SetOn == TriggerCondition.CollisionEnterExit && !other.IsDestroyed && Concerns(other))
            Deactivate(TargetOf(other));
    }

    protected bool Concerns(Collider other) =>
        MatchTags == AudioTags.None || other.Object.Get<AudioTag>() is { } tag && (tag.Tags & MatchTags) != 0;

    protected SceneObject TargetOf(Collider other) => PostFromOther ? other.Object : Object;

    protected override void OnEnable()
    {
        if (SetOn == TriggerCondition.EnableDisable)
            Activate(Object);
    }

    protected override void OnDisable()
    {
        if (SetOn == TriggerCondition.EnableDisable)
            Deactivate(Object);
    }
}
