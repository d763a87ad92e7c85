/*
 * Moves its owner step by step along a path that strategies decide. In each update the movements
 * shift _idealPosition, a ray from _lastPosition to it looks for the nearest obstacle, the
 * strategies hear of a hit, and the owner is placed at the end. Strategies have to be added after
 * the comp itself is, and OnClear disposes of them. They steer it through the setters and end it
 * with IsCompleted.
 */
using System.Numerics;
using Engine;
using Engine.Physics;
using Veyra.Gameplay.Lib;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Flies: its strategies move an ideal place, and the entity follows up to the first thing in the way.
public sealed class ProjectileComp : Comp, IUpdate
{
    readonly List<IProjectileMovementStrategy> _movements = [];
    readonly List<IProjectileCollisionStrategy> _collisions = [];
    /// <summary>
    /// Filled anew by each ray, so that no array is made per frame; one ray yields at most eight
    /// hits.
    /// </summary>
    readonly Hit[] _hits = new Hit[8];
    BaseEntity? _owner;
    Vector3 _lastPosition, _idealPosition;
    int _groundLayerMask;

    public bool IsMoving { get; set; }

    /// It is taken off at the next update.
    public bool IsCompleted { get; set; }

    /// Of this frame.
    public Hit? LastHit { get; private set; }

    public void AddMovement(IProjectileMovementStrategy movement) => _movements.Add(movement);

    public void AddCollision(IProjectileCollisionStrategy collision) => _collisions.Add(collision);

    public void SetLastPosition(Vector3 position) => _lastPosition = position;

    public void SetIdealPosition(Vector3 position) => _idealPosition = position;

    public void AddIdealPosition(Vector3 offset) => _idealPosition += offset;

    public void OnUpdate(float dt)
    {
        if (_owner.Alive() is not { } owner)
            return;
        if (IsCompleted)
        {
            // OnClear empties the strategy lists, so the removal waits for a moment when no loop
            // runs over them.
            owner.RemoveComp<ProjectileComp>();
            return;
        }
        if (!IsMoving)
            return;
        foreach (var movement in _movements)
            movement.UpdateMovement(this, dt);
        if (FindHit(owner, out var ray) is { } hit)
        {
            // Set before the strategies are called, since CheckCollision gets only this comp and
            // has to read the hit from it.
            LastHit = hit;
            foreach (var movement in _movements)
                movement.OnCollision(this, ray, hit);
            foreach (var collision in _collisions)
                collision.CheckCollision(this);
            // Replaces what the strategies made of the ideal position: on a way from 0 to 5 with a
            // wall at 3, it ends at 3.
            _idealPosition = hit.Point;
        }
        // The next ray starts where this one ended, so no stretch of the way is left unchecked.
        owner.Transform.Position = _lastPosition = _idealPosition;
        LastHit = null;
    }

    protected override void OnAdd(ICompOwner owner)
    {
        _owner = (BaseEntity)owner;
        _lastPosition = _idealPosition = _owner.Transform.Position;
        _groundLayerMask = Layers.Mask("Grounds", "Default");
        (IsMoving, IsCompleted) = (true, false);
    }

    protected override void OnClear()
    {
        _movements.ForEach(static movement => movement.Dispose());
        _collisions.ForEach(static collision => collision.Dispose());
        _movements.Clear();
        _collisions.Clear();
        (_owner, LastHit, IsMoving) = (null, null, false);
    }

    Hit? FindHit(BaseEntity owner, out Ray ray)
    {
        var way = _idealPosition - _lastPosition;
        var distance = way.Length();
        // Dividing by a length near zero would give no usable direction; such a short step casts
        // no ray and hits nothing.
        ray = new Ray(_lastPosition, distance > 1e-5f ? way / distance : Vector3.Zero);
        if (distance <= 1e-5f)
            return null;
        Hit? nearest = null;
        var count = PhysicsWorld.Ray(ray.Origin, ray.Direction, _hits, distance, _groundLayerMask);
        // Comparing with null is false, so the negation lets the first hit in. Of distances 4, 2
        // and 3, 4 is taken, 2 replaces it and 3 is refused. The owner's own colliders are passed
        // over, while things that belong to no entity count.
        foreach (var hit in _hits.AsSpan(0, count))
            if (!(hit.Distance >= nearest?.Distance) && hit.Collider.Object.GetInParents<BaseEntity>()?.IsSameEntity(owner) != true)
                nearest = hit;
        return nearest;
    }
}
