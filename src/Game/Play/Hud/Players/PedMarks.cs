/*
 * Lends marks to players and takes them back, so that a widget is created only when no released
 * one is free. Set takes or releases a mark as wanted, and moves one that stays in use.
 */
using Engine.Interface;

namespace Veyra.Play.Hud;

/// <summary>Pool of marks of one kind, at most one for each player.</summary>
sealed class PedMarks<T>(Element group) where T : UIWidget, IPedMark, new()
{
    readonly Dictionary<ulong, T> shown = [];
    readonly Stack<T> free = [];

    internal T? Of(PedController ped) => shown.GetValueOrDefault(ped.NetId);

    internal T? Set(PedController ped, bool isWanted)
    {
        var mark = Of(ped);
        if (isWanted && mark == null && (mark = Take()) != null)
        {
            mark.SetFocusedPed(ped);
            shown.Add(ped.NetId, mark);
        }
        else if (!isWanted && mark != null)
            Release(ped.NetId, mark);
        if (!isWanted)
            return null;
        mark?.Refresh();
        return mark;
    }

    internal void ReleaseGone()
    {
        // Release removes entries during this loop. Dictionary permits that for Remove, but adding
        // an entry here would make the loop throw.
        foreach (var (id, mark) in shown)
            if (!PedManager.Contains(id))
                Release(id, mark);
    }

    internal void Clear()
    {
        // A mark is either shown or free, so both collections have to be cleared.
        MuiUtil.ClearWidgets(shown);
        while (free.TryPop(out var mark))
            mark.Clear();
    }

    void Release(ulong id, T mark)
    {
        shown.Remove(id);
        mark.SetFocusedPed(null);
        free.Push(mark);
    }

    T? Take()
    {
        if (free.TryPop(out var mark))
            return mark;
        mark = UIManager.CreateWidgetSync<T>();
        if (mark != null)
            group.Add(mark.RootElement!);
        return mark;
    }
}
