using Veyra.Protocol;

namespace Veyra.Server.World;

/// What is in a scene beside its players, and who is told of what. Most of it stands still, so nobody looks through all.
sealed class SceneEntities(Scene scene)
{
    const float CellSize = 64;

    /// Metres from which one finds what stands still.
    const float Sight = 150;

    /// In frames: so often one looks for it.
    const int LookInterval = 10;

    readonly Dictionary<ulong, SceneEntity> all = [];
    readonly Dictionary<(int, int), List<SceneEntity>> cells = [];
    readonly List<SceneEntity> stirring = [], lost = [];

    /// Those that stirred in the last frame.
    internal IReadOnlyList<SceneEntity> Stirring => stirring;

    internal void Add(SceneEntity entity)
    {
        all.Add(entity.Entity, entity);
        entity.Scene = scene;
        entity.Cell = CellOf(entity.Place);
        At(entity.Cell).Add(entity);
    }

    /// Who sees it hears that it is gone.
    internal void Remove(SceneEntity entity)
    {
        if (!all.Remove(entity.Entity))
            return;
        entity.Scene = null;
        At(entity.Cell).Remove(entity);
    }

    internal void Clear()
    {
        foreach (var entity in all.Values)
            entity.Scene = null;
        all.Clear();
        cells.Clear();
    }

    /// Null when there is no such one, or not any more.
    internal T? Find<T>(ulong number) where T : SceneEntity => all.GetValueOrDefault(number) as T;

    internal IEnumerable<T> All<T>() where T : SceneEntity => all.Values.OfType<T>();

    /// Whoever goes through them may move and remove them.
    internal IEnumerable<T> Near<T>(Vector3 place, float metres) where T : SceneEntity
    {
        var (left, bottom) = CellOf(place - new Vector3(metres));
        var (right, top) = CellOf(place + new Vector3(metres));
        for (var x = left; x <= right; x++)
            for (var z = bottom; z <= top; z++)
                if (cells.TryGetValue((x, z), out var there))
                    for (var i = there.Count - 1; i >= 0; i--)
                        if (i < there.Count && there[i] is T entity && Vector3.DistanceSquared(place, entity.Place) <= metres * metres)
                            yield return entity;
    }

    /// It has moved.
    internal void Settle(SceneEntity entity)
    {
        var cell = CellOf(entity.Place);
        if (cell == entity.Cell)
            return;
        At(entity.Cell).Remove(entity);
        At(entity.Cell = cell).Add(entity);
    }

    /// Before everybody is told.
    internal void Gather(FrameWriter writer)
    {
        stirring.Clear();
        foreach (var entity in all.Values)
            if (entity.IsStirring)
            {
                stirring.Add(entity);
                entity.Piece = writer.Share(entity);
            }
    }

    internal void ForgetNews()
    {
        foreach (var entity in stirring)
            entity.ForgetNews();
    }

    internal void Tell(Citizen to, FrameDataUpdate update, FrameWriter writer)
    {
        var eye = to.Role.Place;
        foreach (var entity in stirring)
            if (to.SeenEntities.Contains(entity))
                writer.Add(entity.Piece);
            else
                TellOfNew(entity);
        // Not everybody in the same frame.
        if ((update.Frame + to.Entity) % LookInterval != 0 && update.Frame > 1)
            return;
        var (left, bottom) = CellOf(eye - new Vector3(Sight));
        var (right, top) = CellOf(eye + new Vector3(Sight));
        for (var x = left; x <= right; x++)
            for (var z = bottom; z <= top; z++)
                if (cells.TryGetValue((x, z), out var there))
                    foreach (var entity in there)
                        if (!to.SeenEntities.Contains(entity))
                            TellOfNew(entity);
        lost.Clear();
        foreach (var entity in to.SeenEntities)
            if (!Sees(entity, isKnown: true))
                lost.Add(entity);
        foreach (var entity in lost)
        {
            to.SeenEntities.Remove(entity);
            update.RemoveEntity.Add(entity.Entity);
        }

        void TellOfNew(SceneEntity entity)
        {
            if (!Sees(entity, isKnown: false))
                return;
            to.SeenEntities.Add(entity);
            entity.Introduce(update, to);
        }

        bool Sees(SceneEntity entity, bool isKnown) => !entity.IsGone && entity.IsFor(to) && entity.IsSeenFrom(eye, isKnown);
    }

    List<SceneEntity> At((int, int) cell) => cells.TryGetValue(cell, out var there) ? there : cells[cell] = [];

    static (int, int) CellOf(Vector3 place) => ((int)MathF.Floor(place.X / CellSize), (int)MathF.Floor(place.Z / CellSize));
}
