/*
 * Advances the entity in each update from lastPosition to idealPosition: the movements shift the
 * ideal position, then a ray along that way looks for an obstacle. On a hit, the movements react
 * first and the collision strategies second, and the entity is placed at the hit point. OnClear
 * disposes the strategies, which lets them make their final callbacks.
 */
using System.Numerics;
using Engine.Physics;

namespace Veyra.Stage.Entities;

/// <summary>Makes an entity fly. Movement strategies change its ideal position, and the entity follows up to the first obstacle.</summary>
public sealed class ProjectileComp : Comp, IUpdate
{
    readonly List<IProjectileMovementStrategy> movements = [];
    readonly List<IProjectileCollisionStrategy> collisions = [];
    readonly Hit[] hits = new Hit[8];
    BaseEntity? owner;
    Vector3 lastPosition, idealPosition;
    int groundLayerMask;

    public bool IsMoving { get; set; }

    /// <summary>Whether the flight has ended. The component is removed at the next update.</summary>
    public bool IsCompleted { get; set; }

    /// <summary>The obstacle that was hit in this frame, or null.</summary>
    public Hit? LastHit { get; private set; }

    public void AddMovement(IProjectileMovementStrategy movement) => movements.Add(movement);

    public void AddCollision(IProjectileCollisionStrategy collision) => collisions.Add(collision);

    public void SetLastPosition(Vector3 position) => lastPosition = position;

    public void SetIdealPosition(Vector3 position) => idealPosition = position;

    public void AddIdealPosition(Vector3 offset) => idealPosition += offset;

    public void OnUpdate(float dt)
    {
        if (this.owner.Alive() is not { } owner)
            return;
        // Checked before IsMoving, because DestroyAfter1Collision clears that flag and sets this
        // one together; in the other order the component would never be removed.
        if (IsCompleted)
        {
            owner.RemoveComp<ProjectileComp>();
            return;
        }
        if (!IsMoving)
            return;
        foreach (var movement in movements)
            movement.UpdateMovement(this, dt);
        if (FindHit(owner, out var ray) is { } hit)
        {
            LastHit = hit;
            foreach (var movement in movements)
                movement.OnCollision(this, ray, hit);
            foreach (var collision in collisions)
                collision.CheckCollision(this);
            // Replaces the whole step, so the way left beyond the obstacle is dropped and the next
            // ray starts at the hit point.
            idealPosition = hit.Point;
        }
        owner.Transform.Position = lastPosition = idealPosition;
        LastHit = null;
    }

    protected override void OnAdd(ICompOwner owner)
    {
        this.owner = (BaseEntity)owner;
        lastPosition = idealPosition = this.owner.Transform.Position;
        groundLayerMask = Layers.Mask("Grounds", "Default");
        IsMoving = true;
        IsCompleted = false;
    }

    protected override void OnClear()
    {
        movements.ForEach(static movement => movement.Dispose());
        collisions.ForEach(static collision => collision.Dispose());
        movements.Clear();
        collisions.Clear();
        owner = null;
        LastHit = null;
        IsMoving = false;
    }

    Hit? FindHit(BaseEntity owner, out Ray ray)
    {
        var way = idealPosition - lastPosition;
        var distance = way.Length();
        // A way of up to 0.00001 isn't divided by its length, since a zero length would give NaN.
        ray = new Ray(lastPosition, distance > 1e-5f ? way / distance : Vector3.Zero);
        if (distance <= 1e-5f)
            return null;
        Hit? nearest = null;
        var count = PhysicsWorld.Ray(ray.Origin, ray.Direction, hits, distance, groundLayerMask);
        // A comparison with null is false, so its negation accepts the first hit. Distances 4, 2,
        // 3 keep 4, then 2, and reject 3. Colliders without an entity count as obstacles, those of
        // the projectile itself don't.
        foreach (var hit in hits.AsSpan(0, count))
            if (!(hit.Distance >= nearest?.Distance) && hit.Collider.Object.GetInParents<BaseEntity>()?.IsSameEntity(owner) != true)
                nearest = hit;
        return nearest;
    }
}
