/*
 * Keeps records in step with the server's messages and removes them in two phases. Take creates or
 * updates records, the two Mark methods only note IDs in waitingRemove, and RemoveMarked then
 * drops what is still noted. A record that is marked and then taken again before RemoveMarked
 * therefore survives with its identity intact.
 */
using Veyra.Protocol;

namespace Veyra.Stage.Entities;

/// <summary>The records of one type of entity, by entity ID.</summary>
sealed class EntityStore<TData, TMessage>(Func<TMessage, ulong> idOf, Action<TData>? onRemove = null)
    where TData : BaseData, IMirrors<TMessage>, new() where TMessage : class, new()
{
    readonly HashSet<ulong> waitingRemove = [];

    internal Dictionary<ulong, TData> Records { get; } = [];

    /// <summary>Creates or updates the records in the list. Their pending removal is cancelled.</summary>
    internal void Take(PBList<TMessage> list)
    {
        for (var i = 0; i < list.Count; i++)
            Take(list[i]);
    }

    internal void Take(TMessage message)
    {
        var id = idOf(message);
        if (Records.TryGetValue(id, out var known))
        {
            known.UpdateData(message);
            waitingRemove.Remove(id);
            return;
        }
        var data = IData.Create<TData>();
        data.InitData(message);
        // Added only after InitData, so that the dictionary doesn't hold a record without its
        // data.
        Records.Add(id, data);
    }

    internal void MarkRemoved(PBList<ulong> ids)
    {
        for (var i = 0; i < ids.Count; i++)
            if (Records.ContainsKey(ids[i]))
                waitingRemove.Add(ids[i]);
    }

    /// <summary>
    /// Treats the list as complete. With records 1, 2 and 3 and a list of 2, 3 and 4, only 1 is
    /// marked; 4 isn't created here but by Take.
    /// </summary>
    internal void MarkAllBut(PBList<TMessage> list)
    {
        var listed = SetPool<ulong>.Get();
        for (var i = 0; i < list.Count; i++)
            listed.Add(idOf(list[i]));
        foreach (var id in Records.Keys)
            if (!listed.Contains(id))
                waitingRemove.Add(id);
        SetPool<ulong>.Release(listed);
    }

    internal void RemoveMarked()
    {
        if (waitingRemove.Count == 0)
            return;
        foreach (var id in waitingRemove)
            if (Records.Remove(id, out var data))
                Drop(data);
        waitingRemove.Clear();
    }

    internal void Clear()
    {
        foreach (var data in Records.Values)
            Drop(data);
        Records.Clear();
        waitingRemove.Clear();
    }

    void Drop(TData data)
    {
        // The callback runs before Dispose, so that it can still read the record's data.
        onRemove?.Invoke(data);
        data.Dispose();
    }
}
