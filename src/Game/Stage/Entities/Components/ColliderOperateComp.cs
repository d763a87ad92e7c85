/*
 * Collects the colliders below the entity's object once, when the component is added, and later
 * switches these cached ones. Colliders that join the object afterwards are therefore not
 * affected. Bone colliders of entities other than EntityType.Player are also copied to a second
 * list, so that they can be switched separately.
 */
using Engine.Physics;

namespace Veyra.Stage.Entities;

/// <summary>Enables and disables the colliders of an entity: all of them, or only those of its bones, which detect hits.</summary>
public sealed class ColliderOperateComp : Comp
{
    readonly List<Collider> colliders = [];
    readonly List<Collider> playerBonesCollidersList = [];
    Controller? owner;
    bool canControlRagdoll = true;

    public IReadOnlyList<Collider> Colliders => colliders;

    public IReadOnlyList<Collider> PlayerBonesCollidersList => playerBonesCollidersList;

    /// <summary>
    /// Tests the collider's layer number as a bit of the mask: layer 3 gives 1 &lt;&lt; 3 = 8,
    /// which a mask of 12 (8 + 4) contains. Colliders that are no longer alive are skipped.
    /// </summary>
    public void SetLayerCollidersActive(int layerMask, bool active)
    {
        foreach (var collider in colliders)
            if (collider.Alive() != null && (layerMask & 1 << collider.Object.Layer) != 0)
                collider.IsEnabled = active;
    }

    public void SetPlayerBonesCollidersActive(bool active) => SetEnabled(playerBonesCollidersList, active);

    public void SetCollidersActive(bool enabled)
    {
        SetEnabled(colliders, enabled);
        if (canControlRagdoll)
            SetEnabled(playerBonesCollidersList, enabled);
    }

    public void SetTrigger(bool isTrigger)
    {
        foreach (var collider in colliders)
            if (collider.Alive() != null)
                collider.IsTrigger = isTrigger;
    }

    public void SetCanControlRagdoll(bool canControl) => canControlRagdoll = canControl;

    protected override void OnAdd(ICompOwner owner)
    {
        this.owner = (Controller)owner;
        this.owner.Object.GetAllInChildren(colliders);
        if (this.owner.EntityType != EntityType.Player)
            playerBonesCollidersList.AddRange(colliders.Where(static collider => collider.Object.Layer == Layers.Find("PlayerBones")));
        this.owner.GetComp<EventComp>()?.Subscribe(EntityEventId.CanControlRagdoll, SetCanControlRagdoll);
    }

    protected override void OnClear()
    {
        // Needs the owner, so it comes before the field is reset. The flag returns to true below
        // because OnAdd doesn't set it.
        owner?.GetComp<EventComp>()?.Unsubscribe(EntityEventId.CanControlRagdoll, SetCanControlRagdoll);
        colliders.Clear();
        playerBonesCollidersList.Clear();
        owner = null;
        canControlRagdoll = true;
    }

    static void SetEnabled(List<Collider> colliders, bool enabled)
    {
        foreach (var collider in colliders)
            if (collider.Alive() != null)
                collider.IsEnabled = enabled;
    }
}
