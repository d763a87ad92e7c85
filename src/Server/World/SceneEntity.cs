using Veyra.Protocol;

namespace Veyra.Server.World;

/// Something in a scene of which those near it are told: a vehicle, a neighbour, a thing. Who reads or changes it holds the door of the
/// universe.
abstract class SceneEntity(ulong entity)
{
    internal ulong Entity => entity;

    /// Where it is; null before it is added, and once it is gone.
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

    /// Its square of the ground, by which it is found. Only SceneEntities sets it.
    internal (int, int) Cell { get; set; }

    /// Null for what can't be hurt.
    internal virtual Vitals? Vitals => null;

    /// The roles that are told of it; null for everybody.
    internal IReadOnlySet<ulong>? OnlyFor { get; set; }

    /// Has news, moves, or isn't where it belongs. What stands still is found from 150 m at most; what must be seen from farther stirs.
    internal abstract bool IsStirring { get; }

    /// Who knows it already sees it a little farther, so that it doesn't come and go at the border.
    internal abstract bool IsSeenFrom(Vector3 eye, bool isKnown);

    /// All of it for who first sees it, or else what has changed since the last frame, if anything has.
    internal abstract void Write(FrameDataUpdate frame, bool isWhole);

    /// To who first sees it. Most look the same to everybody.
    internal virtual void Introduce(FrameDataUpdate frame, Citizen to) => Write(frame, isWhole: true);

    /// Its news as all hear them in this frame.
    internal FrameWriter.Piece Piece { get; set; }

    /// Everybody has heard it.
    internal abstract void ForgetNews();

    internal virtual bool IsFor(Citizen citizen) => OnlyFor?.Contains(citizen.Role.Id) != false;
}
