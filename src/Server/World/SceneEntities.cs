using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>
/// Holds everything in a scene except players, and decides which client is told of what. Entities are sorted into squares, since most stand
/// still and needn't be looked at in each frame.
/// </summary>
sealed class SceneEntities(Scene scene)
{
    const float CellSize = 64;

    /// <summary>Distance in metres around a player within which the search finds entities that stand still.</summary>
    const float Sight = 150;

    /// <summary>Number of frames between two searches for entities that stand still.</summary>
    const int LookInterval = 10;

    readonly Dictionary<ulong, SceneEntity> all = [];
    readonly Dictionary<(int, int), List<SceneEntity>> cells = [];

    readonly List<SceneEntity> stirring = [];

    /// <summary>Entities that the current client no longer sees.</summary>
    readonly List<SceneEntity> lost = [];

    /// <summary>Entities that had changed or were moving in the last frame, see <see cref="SceneEntity.IsStirring"/>.</summary>
    internal IReadOnlyList<SceneEntity> Stirring => stirring;

    internal void Add(SceneEntity entity)
    {
        all.Add(entity.Entity, entity);
        entity.Scene = scene;
        entity.Cell = CellOf(entity.Place);
        At(entity.Cell).Add(entity);
    }

    /// <summary>Removes an entity. Clients that see it are told in the next frame.</summary>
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

    /// <summary>Returns null if no such entity is in the scene.</summary>
    internal T? Find<T>(ulong number) where T : SceneEntity => all.GetValueOrDefault(number) as T;

    internal IEnumerable<T> All<T>() where T : SceneEntity => all.Values.OfType<T>();

    /// <summary>Returns the entities within this distance in metres. The caller may move and remove them during the loop.</summary>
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

    /// <summary>Sorts an entity that has moved into its new square.</summary>
    internal void Settle(SceneEntity entity)
    {
        var cell = CellOf(entity.Place);
        if (cell == entity.Cell)
            return;
        At(entity.Cell).Remove(entity);
        At(entity.Cell = cell).Add(entity);
    }

    /// <summary>Finds and serialises the changes of all stirring entities. Called before the frames of the clients are written.</summary>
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
        // Clients take turns, so that they don't all search in the same frame.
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
