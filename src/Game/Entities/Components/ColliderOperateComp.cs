/*
 * Gathers the colliders below its owner once, in OnAdd, and switches them in groups afterwards.
 * Bone colliders of owners that are not of type Player are also put into a second list. Whether
 * SetCollidersActive goes through that second list depends on a flag, which others set directly or
 * through the owner's EventComp. Colliders can be destroyed while they are listed, so each loop
 * passes over the dead ones.
 */
using Engine.Physics;
using Engine;
using Veyra.Framework.Manager;
using Veyra.Gameplay.Lib;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Switches the colliders of an entity: all, or those of its bones, which only hits need.
public sealed class ColliderOperateComp : Comp
{
    readonly List<Collider> _colliders = [];
    readonly List<Collider> _playerBonesCollidersList = [];
    Controller? _owner;
    bool _canControlRagdoll = true;

    public IReadOnlyList<Collider> Colliders => _colliders;

    public IReadOnlyList<Collider> PlayerBonesCollidersList => _playerBonesCollidersList;

    public void SetLayerCollidersActive(int layerMask, bool active)
    {
        // A layer is a bit in the mask: layer 8 is matched by 1 << 8, which is 256.
        foreach (var collider in _colliders)
            if (collider.Alive() != null && (layerMask & 1 << collider.Object.Layer) != 0)
                collider.IsEnabled = active;
    }

    public void SetPlayerBonesCollidersActive(bool active) => SetEnabled(_playerBonesCollidersList, active);

    public void SetCollidersActive(bool enabled)
    {
        SetEnabled(_colliders, enabled);
        if (_canControlRagdoll)
            SetEnabled(_playerBonesCollidersList, enabled);
    }

    public void SetTrigger(bool isTrigger)
    {
        foreach (var collider in _colliders)
            if (collider.Alive() != null)
                collider.IsTrigger = isTrigger;
    }

    public void SetCanControlRagdoll(bool canControl) => _canControlRagdoll = canControl;

    protected override void OnAdd(ICompOwner owner)
    {
        _owner = (Controller)owner;
        _owner.Object.GetAllInChildren(_colliders);
        // For a Player this list stays empty, and SetPlayerBonesCollidersActive then changes
        // nothing.
        if (_owner.EntityType != EntityType.Player)
            _playerBonesCollidersList.AddRange(_colliders.Where(static collider => collider.Object.Layer == Layers.Find("PlayerBones")));
        _owner.GetComp<EventComp>()?.Subscribe<bool>(EventId.CanControlRagdoll, SetCanControlRagdoll);
    }

    protected override void OnClear()
    {
        // Has to come before _owner is set to null, because the EventComp is reached through it.
        _owner?.GetComp<EventComp>()?.Unsubscribe<bool>(EventId.CanControlRagdoll, SetCanControlRagdoll);
        _colliders.Clear();
        _playerBonesCollidersList.Clear();
        (_owner, _canControlRagdoll) = (null, true);
    }

    static void SetEnabled(List<Collider> colliders, bool enabled)
    {
        foreach (var collider in colliders)
            if (collider.Alive() != null)
                collider.IsEnabled = enabled;
    }
}
