using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>
/// Something in a scene that clients are told of: a vehicle, a neighbour, a thing. Lock Universe.Door before reading or changing it.
/// </summary>
abstract class SceneEntity(ulong entity)
{
    internal ulong Entity => entity;

    /// <summary>The scene of this entity; null before it is added and after it is removed.</summary>
    internal Scene? Scene { get; set; }

    internal bool IsGone => Scene == null;

    internal Vector3 Place
    {
        get;
        private protected set
        {
            field = value;
            Scene?.Entities.Settle(this);
        }
    }

    /// <summary>The square of the ground by which SceneEntities finds the entity. Set only there.</summary>
    internal (int, int) Cell { get; set; }

    /// <summary>Health of the entity; null if it can't be hurt.</summary>
    internal virtual Vitals? Vitals => null;

    /// <summary>Roles that can see the entity; null for everybody.</summary>
    internal IReadOnlySet<ulong>? OnlyFor { get; set; }

    /// <summary>
    /// True if the entity has changed, moves, or isn't where it belongs. Other entities are found from 150 m at most, so this must be true
    /// for an entity that has to be seen from farther away.
    /// </summary>
    internal abstract bool IsStirring { get; }

    /// <summary>
    /// Tells whether the entity can be seen from a point. A client that already shows it sees it a little farther, so that it doesn't
    /// flicker at the border.
    /// </summary>
    internal abstract bool IsSeenFrom(Vector3 eye, bool isKnown);

    /// <summary>Writes the complete entity, or only its changes since the last frame.</summary>
    internal abstract void Write(FrameDataUpdate frame, bool isWhole);

    /// <summary>Writes the entity for a client that sees it for the first time. Most look the same to everybody.</summary>
    internal virtual void Introduce(FrameDataUpdate frame, Citizen to) => Write(frame, isWhole: true);

    /// <summary>The serialised changes for all clients in this frame.</summary>
    internal FrameWriter.Piece Piece { get; set; }

    /// <summary>Called when the changes have been sent.</summary>
    internal abstract void ForgetNews();

    internal virtual bool IsFor(Citizen citizen) => OnlyFor?.Contains(citizen.Role.Id) != false;
}
